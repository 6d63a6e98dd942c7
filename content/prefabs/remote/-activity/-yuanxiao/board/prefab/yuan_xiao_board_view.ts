import { RedDotType } from '#common/redDots/RedDotType';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button, press, roundButton } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { dotFor, speech } from '../../../../../kit/marks';
import { card, readyCard, tray } from '../../../../../kit/panels';
import { icon, inline, picture, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-yuanxiao/board';
const art = artOf(`${FOLDER}/textures/texture`);
const at = within(750, 960);

const figure = (name: string, data: string, place: NodeProps, plays?: string): NodeDraft =>
  node(name, place, [part(Skeleton, { data: asset('spine', data), ...(plays && { defaultAnimation: plays }) })]);

// ---- the milestones for finished dumplings: five are visible, the sixth moves in

const LEVEL_SIZE = [106, 118] as const;
const LEVEL_DISTANCE = 114;
const VISIBLE_LEVELS = 5;
const LINE_SIZE = [722, 136] as const;

const energy = (amount: string, name = 'value'): readonly NodeDraft[] => [
  icon('image', 58, { at: [0, 24] }, 'res_1'),
  text(name, amount, { ...type.amount, size: 26, at: [0, -10] }),
];
const rungs = Array.from({ length: VISIBLE_LEVELS + 1 }, (_, i) =>
  node(
    `rung_${i}`,
    { at: [(i - (VISIBLE_LEVELS - 1) / 2) * LEVEL_DISTANCE, 0], size: LEVEL_SIZE },
    [part(Opacity)],
    [
      picture('ground', 'want', { size: LEVEL_SIZE }),
      ...energy('+25'),
      progressBar('speedbg', { width: 90, height: 26, at: [0, -38] }),
      text('level', '1', { ...type.number, size: 23, on: 'gold', at: [0, -37] }),
      figure('bsc', `${FOLDER}/spine/flash`, { at: [0, 20], active: false }),
    ],
  ),
);
const ladder = card('progress_layer', { at: at(375, 268), size: LINE_SIZE }, [
  node(
    'window',
    { at: [-62, 3], size: [VISIBLE_LEVELS * LEVEL_DISTANCE, 126] },
    [part(StencilMask)],
    [node('reward_layout', {}, [], rungs)],
  ),
  readyCard('traget_item', { at: [294, 3], size: [112, 124] }, [
    ...energy('+275', 'goal_value'),
    inline('count', 2, { at: [0, -40] }, [
      art.picture('bowl', 'bowl', { size: [34, 34] }),
      text('goal_level', '7', { ...type.number, size: 26, color: color.gold9 }),
    ]),
  ]),
]);

// ---- the reward for finished dumplings

const REWARD_SIZE = [296, 168] as const;
const reward = card('reward', { at: at(584, 96), size: REWARD_SIZE }, [
  figure('light', `${FOLDER}/spine/light`, { at: [-66, 36], active: false }),
  icon('cur_reward', 76, { at: [-66, 38] }, 'res_1'),
  text('reward_value', '+25', { ...type.number, size: 46, color: color.gold9, at: [46, 38], width: 130 }, [
    part(LabelChangeAnimation),
  ]),
  text('no_reward', '煮一碗，换体力', { ...type.body, size: 22, at: [48, 38], width: 160 }),
  button('exchange', '换体力', { color: 'gold', size: 'M', width: 250, at: [0, -36] }),
]);

// ---- the dough, and the button that makes a dumpling

const PURSE_SIZE = [222, 76] as const;
const stock = node(
  'tip_button',
  { at: [-240, 98], size: PURSE_SIZE, touch: [PURSE_SIZE[0], 100] },
  [sprite('pill', { size: PURSE_SIZE }), press()],
  [
    icon('icon_tanyan', 80, { at: [-76, 4] }, 'res_39'),
    text('tang_yuan_value', '3', { ...type.number, size: 42, at: [24, 2], width: 110 }),
  ],
);
const MAKE_BUTTON_SIZE = [366, 108] as const;
const make = node(
  'make_btn',
  { at: [114, 98], size: MAKE_BUTTON_SIZE },
  [sprite('btn-green-l', { size: MAKE_BUTTON_SIZE }, { changes: true }), press()],
  [
    inline('content', 8, { at: [0, 7] }, [
      text('told', '包汤圆', { ...type.name, size: 40, on: 'green' }),
      icon('dough', 58, {}, 'res_39'),
      text('price', '3', { ...type.number, size: 44, on: 'green' }),
    ]),
  ],
);

const BOARD_SIZE = [566, 566] as const;

export default eventPage('yuan_xiao_board_view', {
  title: '汤圆铺子',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  behind: scenery({
    art: art,
    floor: 0xc9784a,
    edge: 0xf4bc78,
    ceiling: [
      [0x2a6a60, 51],
      [0x3f8f7f, 35],
    ],
  }),
  assets: {
    atlas: [art.atlas],
    prefabs: [asset('prefab', 'gameassets/-views/board-2/game_board/prefabs/game_board')],
  },
  head: [
    roundButton('pass_btn', 'ticket', { side: 80, at: [-315, -156] }),
    dotFor([RedDotType.YuanXiaoPass], 'pass_dot', { at: [-284, -122] }),
    roundButton('rank_btn', 'trophy', { side: 80, at: [-222, -156] }),
    roundButton('gift_btn', 'gift', { color: 'gold', side: 80, at: [315, -156], active: false }),
  ],
  body: [
    art.picture('steamer', 'steamer', { at: at(206, 118), scale: 0.62 }),
    figure('cook', 'remote/tasknpcspine-j/NPC4', { at: at(96, 178), scale: 0.9 }, 'NormalIdle1'),
    art.picture('counter', 'counter', { at: at(375, 186) }),
    figure('big_icon', `${FOLDER}/spine/pot`, { at: at(334, 108), scale: 0.82 }, 'idle'),
    reward,
    ladder,
    tray('tray', { at: at(375, 648), size: [620, 612] }),
    node('board', { at: at(375, 650), size: BOARD_SIZE }),
  ],
  foot: [
    stock,
    make,
    button('collect_btn', '去攒面团', { size: 'L', width: MAKE_BUTTON_SIZE[0], at: [114, 98], active: false }),
    speech('stuff_tip', '花掉体力，就能攒面团', { width: 300, tail: -70, at: [-196, 184] }),
  ],
});
