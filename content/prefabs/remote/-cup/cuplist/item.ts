import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { artOf } from '../../../kit/art';
import { button, press, touch } from '../../../kit/buttons';
import { chip } from '../../../kit/marks';
import { card } from '../../../kit/panels';
import { picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { named } from '../../../kit/view';

const art = artOf('remote/-cup/cuplist/textures/cupList');
const SIZE = [634, 271] as const;
/** x position where the left-aligned texts start. */
const TEXT_X = -58;

const label = (name: string, words: string, options: Parameters<typeof text>[2]): NodeDraft =>
  text(name, words, options, [part(i18nLabel)]);
const corner = (name: string, shown: 'tag_event' | 'tag_own', words: string): NodeDraft =>
  art.picture(name, shown, { at: [-246, 116], size: [124, 46] }, [
    text('label', words, { ...type.name, size: 24, color: color.white, on: shown === 'tag_event' ? 'coral' : 'blue' }),
  ]);
const way = (name: string, words: string) =>
  button(name, words, { size: 'M', width: 172, color: 'green', at: [212, -76], labelName: `${name}_label` });

/** Nodes for all cases, such as a locked cup or a cup that is being played. Code shows those that apply. */
const children = [
  card('frame_bg03', { size: SIZE }),
  node(
    'view',
    { at: [-188, 2] },
    [],
    [
      node('cup_list_bg', { size: [240, 218] }, [
        part(Sprite, { spriteFrame: art.frame('cup_list_bg_1450001'), atlas: art.atlas }),
      ]),
      art.picture('pass_suo', 'pass_suo', { size: [104, 104] }),
    ],
  ),
  corner('left_tag_activity', 'tag_event', '限时'),
  corner('left_tag_level', 'tag_own', '七天'),
  label('title', '夏日奖杯', { ...type.heading, size: 36, align: 'left', at: [TEXT_X, 92], width: 250 }),
  label('desc', '一块新棋盘，装满夏天的味道', {
    ...type.body,
    align: 'left',
    wraps: true,
    width: 340,
    at: [TEXT_X, 62],
  }),
  node(
    'text_layout',
    {},
    [],
    [text('unlock_level', '12 级开放', { ...type.name, align: 'left', color: color.ink7, at: [TEXT_X, 26] })],
  ),
  text('developing', '正在准备，过一阵再来', { ...type.body, align: 'left', at: [TEXT_X, 26] }),
  text('nohave_mask', '更多杯赛，还在路上', { ...type.heading, color: color.ink5 }),
  chip('count_time', '6天23时', { icon: 'clock', labelName: 'cup_time', width: 172, at: [222, 98] }),
  chip('willBegin', '23:59:59', { icon: 'clock', labelName: 'clock', width: 190, at: [212, -76] }),
  node(
    'label_trophy',
    { ...touch, at: [22, -78], size: [170, 68] },
    [press()],
    [
      picture('icon_doubt', 'trophy', { at: [-52, 0], size: [54, 54] }),
      picture('icon_complete', 'check', { at: [-52, 0], size: [54, 54] }),
      text('how', '怎么赢', { ...type.name, size: 26, at: [24, 0], color: color.wood7 }),
    ],
  ),
  way('initiate_btn', '开始'),
  way('begin_btn', '进入'),
  // A button to start the cup again after its time is over. It then replaces the clock.
  button('rechallenge_btn', '再来', { size: 'S', width: 172, color: 'blue', at: [212, 92] }),
];

export default node('item', { size: SIZE }, [part(NodeHolder, { nodes: named(children) })], children);
