import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { lookUp } from '../../../../../kit/cells';
import { party } from '../../../../../kit/party';
import { avatar } from '../../../../../kit/people';
import { icon, inline, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const art = artOf('remote/-activity/-halloween/activity/textures/halloween_activity');
const [WIDTH, HEIGHT, ROW] = [702, 880, 160] as const;
const at = within(WIDTH, HEIGHT);
const ROW_SIZE = [626, 150] as const;
const inRow = within(...ROW_SIZE);
const medals = ['medal-gold', 'medal-blue', 'medal-coral', 'medal-mint'] as const;

const prize = (): NodeDraft =>
  node(
    'prize',
    { size: [66, 84] },
    [],
    [
      picture('ground', 'want', { size: [62, 62], at: [0, 8] }),
      icon('thing', 48, { at: [0, 10] }),
      text('count', 'x1', { ...type.number, size: 25, at: [4, -26], width: 66 }),
    ],
  );
const row = (name: string, cells: readonly NodeDraft[]) =>
  node(name, {}, [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 2 })], cells);

const place = (i: number): NodeDraft => {
  const children = [
    picture('ground', 'card', { size: ROW_SIZE }),
    picture('self', 'card-ready', { size: ROW_SIZE, active: false }),
    picture('rank', medals[i] ?? 'medal-mint', { at: inRow(44, 72), size: [66, 70] }, {}, [
      text('place', String(i + 1), { ...type.number, size: 36, on: 'gold', at: [0, 3] }),
    ]),
    avatar('avatar', 84, { at: inRow(126, 58) }),
    node(
      'portrait',
      { at: inRow(126, 58), size: [84, 84], active: false },
      [],
      [picture('ring', 'disc', { size: [90, 90] }), node('icon', { size: [80, 80] }, [part(Sprite)])],
    ),
    text('name', '甜甜圈', { ...type.player, size: 24, at: inRow(126, 118), width: 130 }),
    inline('done', 2, { at: inRow(220, 70) }, [
      art.picture('stick', 'stick', { size: [46, 46] }),
      text('hits', '6', { ...type.number, size: 36 }),
    ]),
    // These rewards are scaled down, so that four of them fit beside the reward for the last hit.
    node('prizes_place', { at: inRow(382, 72), scale: 0.86 }, [], [row('prizes', [prize()])]),
    node(
      'last',
      { at: inRow(562, 70), active: false },
      [],
      [
        picture('ground', 'reward-gold', { size: [108, 120] }),
        node('last_place', { at: [0, 16] }, [], [row('last_prizes', [])]),
        text('told', '最后一棒', { ...type.least, color: color.gold9, at: [0, -42], width: 86 }),
      ],
    ),
  ];
  return node(`place_${i + 1}`, { at: at(351, 128 + i * ROW), size: ROW_SIZE }, [lookUp(children)], children);
};

export default dialog(
  'halloween_reward_view',
  {
    title: '罐子敲开啦',
    height: HEIGHT,
    width: WIDTH,
    closes: false,
    behind: party(WIDTH, HEIGHT),
    button: { name: 'continue', label: '收下糖果' },
    assets: { atlas: [art.atlas] },
    options: { destroyWhenClose: true, hideWhenClickMask: false },
  },
  [node('places', {}, [], [0, 1, 2, 3].map(place))],
);
