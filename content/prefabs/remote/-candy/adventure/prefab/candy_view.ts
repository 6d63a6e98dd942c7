import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, helpButton, press, roundButton } from '../../../../kit/buttons';
import { townArt as art, giftIcon, TOWN } from '../../../../kit/candyTown';
import { atBottom, atTop, inSafeArea } from '../../../../kit/cardScreens';
import { lookUp } from '../../../../kit/cells';
import { tag } from '../../../../kit/marks';
import { ribbon } from '../../../../kit/panels';
import { clock } from '../../../../kit/people';
import { inline, picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const FULL_SCREEN_SIZE = [1600, 2400] as const;
/** Horizontal distance from the middle of the page to a building beside the road. */
const BUILDING_DISTANCE = 204;
const figure = (name: string, file: string, place: object, more: object = {}): NodeDraft =>
  node(name, place, [part(Skeleton, { data: asset('spine', `${TOWN}/spine/${file}`), ...more })]);

// ---- the road and its buildings

const BUILDING_COUNT = 7;
const [SIDE, STEP, START] = [128, 330, 420];
const HEIGHT = START + BUILDING_COUNT * STEP + 780;
const spotOf = (i: number) => [i % 2 ? -SIDE : SIDE, START + i * STEP] as const;
const numbers = Array.from({ length: BUILDING_COUNT }, (_, i) => i + 1);

/** The bends of the road. The first one starts behind the panel at the bottom of the page. */
const bends = [0, ...numbers].map((i) =>
  art.picture(`road_${i}`, 'bend', {
    at: [0, START + (i - 0.5) * STEP],
    scale: [i % 2 ? 1 : -1, 1],
    size: [400, STEP + 2],
  }),
);

/** The players at a stop, each with a car and a name. */
const tags = (i: number): NodeDraft => {
  const outward = i % 2 ? -1 : 1;
  return node(
    'name_layout',
    { at: [outward * 148, 34], active: false },
    [],
    [0, 1, 2, 3].map((row) => {
      const children = [
        art.picture('car', 'car_1', { at: [-52, 6], scale: 0.86 }),
        text('label', '小满', { ...type.player, size: 24, at: [22, 1], width: 96 }),
      ];
      return node(
        `name_tag_${row}`,
        { at: [0, 36 - row * 44], size: [166, 42] },
        [sprite('pill', { size: [166, 42] }), lookUp(children)],
        children,
      );
    }),
  );
};

/** A stop on the road. The cars drive to it through the point "p1". */
const spot = (i: number): NodeDraft => {
  const stop = node(
    'btn',
    { size: [110, 96], touch: [130, 120] },
    [press()],
    [
      picture('plate', 'disc', { size: [74, 62] }, { tint: color.milk1 }),
      text('number', String(i), { ...type.number, size: 38, at: [0, 1], color: color.coral7 }),
    ],
  );
  const children = [
    node('p1', { at: [i % 2 ? SIDE : -SIDE, -STEP / 2] }),
    stop,
    ...(i < BUILDING_COUNT ? [tags(i)] : []),
  ];
  return node(`location_${i}`, { at: spotOf(i) }, [lookUp(children)], children);
};

/** A building beside the road, or the castle at the end. */
const building = (i: number): NodeDraft => {
  const [x, y] = spotOf(i);
  const isLast = i === BUILDING_COUNT;
  const at = isLast ? ([0, y + 70] as const) : ([-Math.sign(x) * BUILDING_DISTANCE, y - 50] as const);
  const inward = isLast ? 1 : Math.sign(x);
  const children = [
    figure('house', `house_${i}`, { scale: isLast ? 1.36 : 0.98 }),
    figure('qizi', 'qizi', { at: [isLast ? 0 : -inward * 86, isLast ? 320 : 104], active: false }),
    node(
      'gift_sign',
      { at: [inward * 96, -14], size: [92, 92], active: false },
      [sprite('want', { size: [92, 92] })],
      [...giftIcon('gift', 70, [0, 6])],
    ),
  ];
  return node(
    `building_${i}`,
    { at, size: isLast ? [340, 340] : [230, 240], anchor: [0.5, 0] },
    [press(), lookUp(children)],
    children,
  );
};

const cars = [1, 2, 3, 4].map((i) => {
  const children = [
    node('cardNode', { scale: [0.6, 0.6] }, [], [figure('card', 'car', {}, { defaultAnimation: 'idle' })]),
    text('name', '小满', { ...type.player, size: 26, on: 'amount', at: [0, 112], color: color.white }),
  ];
  return node(`player${i}`, { at: spotOf(0), active: false }, [lookUp(children)], children);
});

/** Plants in the free space beside the road. */
const meadow = [0, ...numbers].flatMap((i) => {
  const [x, y] = spotOf(i);
  const [side, names] = [Math.sign(x), ['tree_1', 'bush', 'tree_2', 'flower'] as const];
  const plant = (j: number) => names[(i + j) % names.length] ?? 'bush';
  return [
    art.picture(`plant_${i}`, plant(0), { at: [side * 312, y + 150], scale: 0.9 }),
    art.picture(`sprout_${i}`, plant(1), { at: [side * 262, y - 96], scale: 0.66 }),
    // Plants that are visible only on wide screens.
    art.picture(`far_left_${i}`, plant(2), { at: [-446, y + (i % 2) * 110], scale: 0.8 }),
    art.picture(`far_right_${i}`, plant(3), { at: [448, y - 140 + (i % 2) * 90], scale: 0.86 }),
  ];
});

const content = node(
  'content',
  { anchor: [0.5, 0], at: [0, -667], size: [750, HEIGHT] },
  [],
  [
    ...meadow.toReversed(),
    art.picture('signpost', 'signpost', { at: [SIDE + 130, START - 10] }),
    tag('start_tag', '出发', { at: [SIDE + 130, START - 70], width: 110 }),
    ...bends,
    // The road ends at the square in front of the castle.
    picture('square_rim', 'disc', { at: spotOf(BUILDING_COUNT), size: [212, 158] }, { tint: 0xf98a9c }),
    picture('square', 'disc', { at: spotOf(BUILDING_COUNT), size: [188, 136] }, { tint: 0xfff0d2 }),
    art.picture('start_line', 'start', { at: spotOf(0) }),
    node('point_layer', {}, [], numbers.map(spot)),
    node('building_layer', {}, [], numbers.toReversed().map(building)),
    node('car_layer', {}, [], cars),
  ],
);

const scroll = node(
  'scroll',
  { size: [750, 1334] },
  [
    part(ScrollView, { content, horizontal: false, vertical: true }),
    part(Widget, { top: 0, bottom: 0, horizontalCenter: 0, mode: AlignMode.Always }),
  ],
  [node('view', { size: [750, 1334] }, [part(Widget, { top: 0, bottom: 0, mode: AlignMode.Always })], [content])],
);

// ---- below the road: the four players, the candies, the button for the next step, and the player's rewards

const players = [1, 2, 3, 4].map((i) => {
  const size = [172, 96] as const;
  const children = [
    picture('ranking_bg', 'card-ready', { size, active: false }),
    art.picture('place', `${i as 1 | 2 | 3 | 4}`, { at: [-58, 4], scale: 0.86 }),
    text('name', '小满', { ...type.player, size: 24, at: [26, 20], width: 104 }),
    art.picture('flag', `flag_${i as 1 | 2 | 3 | 4}`, { at: [2, -18], scale: 0.9 }),
    text('flag_num', '×1', { ...type.number, size: 26, at: [40, -18] }),
    art.picture('finish', 'finish', { at: [-76, 38], scale: 0.7, active: false }),
  ];
  return node(`player_info${i}`, { at: [(i - 2.5) * 176, 66], size }, [lookUp(children)], children);
});

/** Cars with question marks, visible until the match has players. */
const freeSeats = node(
  'free_seats',
  { at: [0, 66] },
  [],
  [1, 2, 3, 4].flatMap((i) => [
    art.picture(`seat_${i}`, `car_${i as 1 | 2 | 3 | 4}`, { at: [(i - 2.5) * 176 - 22, 0], scale: 1.4 }),
    text(`seat_${i}_sign`, '？', { ...type.number, size: 40, at: [(i - 2.5) * 176 + 44, 0], color: color.wood5 }),
  ]),
);

const [LEFT, RIGHT] = [-276, 262];
const rankPanel = node(
  'rank_panel',
  { at: [0, 144], size: [734, 280] },
  [sprite('card', { size: [734, 280] }), part(BlockInput)],
  [
    ...players,
    freeSeats,
    art.picture('jar', 'jar', { at: [LEFT - 32, -58], scale: 0.8 }),
    text('candy_num', '64', { ...type.number, size: 40, align: 'left', at: [LEFT + 16, -50] }),
    text('candy_words', '颗糖', { ...type.hint, align: 'left', at: [LEFT + 18, -84] }),
    node(
      'my_gifts',
      { at: [RIGHT, -60], size: [184, 116] },
      [sprite('inset', { size: [184, 116] })],
      [
        text('not_change_node', '换到的大奖\n放在这里', { ...type.least, at: [0, 0] }),
        ...Array.from({ length: 6 }, (_, i) =>
          node(
            `reward_${i}`,
            { at: [(i % 3) * 58 - 58, i < 3 ? 26 : -26], active: false },
            [],
            [...giftIcon(`reward_icon_${i}`, 50)],
          ),
        ),
      ],
    ),
  ],
);

const layer = (name: string, children: readonly NodeDraft[]) =>
  node(name, { at: [-24, 88], active: false }, [], children);
const told = (name: string, words: string) => text(name, words, { ...type.name, size: 30, at: [0, 0], width: 300 });

const layers = [
  layer('waitting_layer', [button('search_btn', '找人一起玩', { size: 'L', width: 300 })]),
  layer('searching_layer', [
    told('searching_words', '正在找三位朋友'),
    node(
      'match_text_layer',
      { at: [0, -36] },
      [],
      [-1, 0, 1].map((i) =>
        picture(`dot${i + 2}`, 'disc', { at: [i * 26, 0], size: [14, 14] }, { tint: color.coral5 }),
      ),
    ),
  ]),
  layer('matching_layer', [
    node(
      'go_btn',
      { at: [8, 0], size: [268, 108] },
      [sprite('btn-green-l', { size: [268, 108] }, { changes: true }), press()],
      [
        inline('price', 8, { at: [0, 7] }, [
          text('go_words', '开过去', { ...type.name, size: 38, on: 'green' }),
          art.picture('price_sign', 'candy', { size: [54, 54] }),
          text('btn_candy_num', '12', { ...type.number, size: 44, on: 'green' }),
        ]),
      ],
    ),
  ]),
  layer('end_layer', [told('end_words', '活动已结束')]),
];

const squares = node('squares', { size: [1536, 2304] }, [
  ...picture('', 'gingham-white', { size: [1536, 2304] }, { tiled: true }).parts,
  part(Opacity, { opacity: 90 }),
]);

/** The content of the page. Code shows and hides it while clouds cover the screen. */
const all = node(
  'all',
  { size: [750, 1334], active: false },
  [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })],
  [
    node(
      'cloth',
      { size: FULL_SCREEN_SIZE },
      [art.sprite('ground', { size: FULL_SCREEN_SIZE }), part(BlockInput)],
      [squares],
    ),
    scroll,
    inSafeArea([
      atTop('top', [
        ribbon('title', '糖果小镇', { at: [0, -74], width: 440 }),
        clock('clock', '已结束', { at: [0, -156] }),
        roundButton('close_button', 'sign-back', { at: [-315, -60] }),
        helpButton('rule_btn', { at: [315, -60] }),
      ]),
      atBottom('foot', [rankPanel, ...layers]),
    ]),
    node(
      'exchange_reward',
      { active: false },
      [],
      [
        picture('guang', 'glow', { size: [300, 300] }, { tint: color.gold3, additive: true }),
        node('icon', { size: [110, 110] }, [sprite('gift', { size: [110, 110] })]),
      ],
    ),
  ],
);

export default screen(
  'candy_view',
  {
    options: { maskOpacity: 0, hideWhenClickMask: false, destroyWhenClose: true, destroyDelay: 60 },
    assets: { atlas: [art.atlas] },
  },
  [all, figure('yun_kaichang', 'yun', { active: false })],
);
