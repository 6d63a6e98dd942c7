import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { button } from '../../../../../kit/buttons';
import { prefabsOf } from '../../../../../kit/cardScreens';
import { hollow } from '../../../../../kit/panels';
import { icon } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const FOLDER = 'remote/-activity/-dream';
const art = artOf(`${FOLDER}/main/textures/dream`);
const HEIGHT = 690;
const at = within(630, HEIGHT);
const ROW_SIZE = [534, 150] as const;

const horse = (plays: 'idle' | 'walk', place: NodeProps): NodeDraft =>
  node('horse', place, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/main/spine/horse`), defaultAnimation: plays }),
  ]);
const go = (name: string, words: string) => button(name, words, { size: 'L', width: 360, at: at(315, HEIGHT - 88) });

/** The explanation: stars move the horse from reward to reward. */
const start = node(
  'start_view',
  {},
  [],
  [
    hollow('stage', { at: at(315, 224), size: [534, 270] }, [
      art.picture('cloud_1', 'puff', { at: [-30, -84], scale: 0.9 }),
      art.picture('pedestal', 'pedestal', { at: [176, -78], scale: 0.8 }),
      icon('gift', 104, { at: [176, -24] }, 'gift'),
      ...[0, 1, 2].map((i) => icon(`star_${i}`, 44 + i * 8, { at: [-214 + i * 12, -40 + i * 62] }, 'res_0')),
      node('turned', { at: [-10, -66], scale: [-1.2, 1.2] }, [], [horse('walk', {})]),
    ]),
    text('words', '两天里得到的每颗星星，\n都会带小马往前走一步。\n走到哪儿，礼物就拿到哪儿！', {
      ...type.body,
      size: 28,
      at: at(315, 388),
      width: 540,
      wraps: true,
    }),
    go('start_btn', '出发'),
  ],
);

const content = node('content', { anchor: [0, 0.5], at: [-ROW_SIZE[0] / 2, 0], size: ROW_SIZE });
const end = node(
  'end_view',
  { active: false },
  [],
  [
    hollow('stage', { at: at(315, 200), size: [534, 222] }, [
      art.picture('castle', 'castle', { at: [40, 10], scale: 0.62 }),
      horse('idle', { at: [-160, -84], scale: [-1.1, 1.1] }),
    ]),
    text('words', '星愿小路走完啦，小马谢谢你！', { ...type.body, size: 28, at: at(315, 346), width: 540 }),
    node(
      'reward_container',
      { at: at(315, 466) },
      [],
      [
        text('told', '路上还有这些礼物，都给你：', { ...type.body, at: [0, 84] }),
        node(
          'scroll_view',
          { size: ROW_SIZE, at: [0, -6] },
          [part(ScrollView, { content, horizontal: true, vertical: false })],
          [node('view', { size: ROW_SIZE }, [part(StencilMask)], [content])],
        ),
      ],
    ),
    go('end_btn', '好的'),
  ],
);

export default dialog(
  'dream_rule_view',
  {
    title: '星愿小路',
    height: HEIGHT,
    closes: false,
    options: { destroyWhenClose: true },
    assets: { prefabs: prefabsOf(`${FOLDER}/rule/prefab`, ['dream_rule_reward']) },
  },
  [start, end],
);
