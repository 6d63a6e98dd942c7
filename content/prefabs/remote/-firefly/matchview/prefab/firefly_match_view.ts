import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { button, press, roundButton, touch } from '../../../../kit/buttons';
import { atBottom, atTop } from '../../../../kit/cardScreens';
import { lookUp } from '../../../../kit/cells';
import { eventPage } from '../../../../kit/event';
import { forest as art, figure } from '../../../../kit/fireflies';
import { bubble, tag } from '../../../../kit/marks';
import { card } from '../../../../kit/panels';
import { icon, inline, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

/** y positions of the lanterns on the tree, from the lowest to the highest. */
const HOOK_Y = [-284, -172, -60, 52, 164, 276] as const;
const LANTERN_X = 132;
const LANTERN_SCALE = 0.82;

type Side = 'ours' | 'theirs';

/** One of six lanterns of a team: empty, being filled, or full. */
function lantern(side: Side, place: number): NodeDraft {
  const x = side === 'ours' ? -LANTERN_X : LANTERN_X;
  const shown = [
    art.picture('base_bottle', `${side}_off`, { at: [0, -56] }),
    figure('ahafe_bottle', `lantern_${side}`, 'Idle', { active: false }),
    art.picture('full_bottle', `${side}_full`, { at: [0, -56], active: false }),
    text('socre_label', '0', { ...type.number, size: 44, on: side === 'ours' ? 'gold' : 'blue', at: [0, -66] }),
  ];
  return node(`bottle${place + 1}`, { at: [x, HOOK_Y[place] ?? 0], scale: LANTERN_SCALE }, [lookUp(shown)], shown);
}

/** Positions of the three fireflies of the player's team, relative to their lantern. Mirrored for the other team. */
const FIREFLY_POSITIONS = [
  [-92, -24],
  [-174, 26],
  [-104, 82],
] as const;

const team = (name: string, side: Side): NodeDraft =>
  node(
    name,
    { at: [side === 'ours' ? -LANTERN_X : LANTERN_X, HOOK_Y[0]] },
    [],
    FIREFLY_POSITIONS.map(([x, y], i) => {
      const shown = [
        figure('spine', side === 'ours' ? 'firefly' : 'rival', 'idle', { scale: 0.74 }),
        text('name_label', '小萤', {
          ...type.name,
          size: fontSize.least,
          color: color.white,
          on: side === 'ours' ? 'gold' : 'blue',
          at: [0, -48],
        }),
      ];
      return node(`member${i + 1}`, { at: [side === 'ours' ? x : -x, y] }, [lookUp(shown)], shown);
    }),
  );

const chest = node(
  'click_treasure',
  { ...touch, at: [0, 404], size: [210, 130] },
  [press()],
  [
    figure('group_treasure', 'treasure', 'idle', { at: [-36, -46], scale: 0.78 }),
    figure('that_treasure', 'treasure_king', 'idle', { at: [66, -44], scale: 0.84 }),
  ],
);

const rewards = bubble('checker_view', { at: [0, 262], width: 420, height: 128, active: false }, [
  picture('upwards', 'tail', { at: [0, 75], scale: [1, -1] }),
  inline(
    'rewards',
    18,
    {},
    [1, 2, 3, 4].map((k) =>
      node(
        `reward_cell${k}`,
        { size: [84, 96] },
        [],
        [
          icon(`reward${k}`, 76, { at: [0, 8] }),
          text(`reward_label${k}`, '', { ...type.amount, size: 26, at: [14, -30] }),
        ],
      ),
    ),
  ),
]);

const board = card('score_board', { at: [0, -436], size: [690, 104] }, [
  node(
    'text_layout',
    { at: [0, 22], size: [620, 44] },
    [],
    [
      inline('slogan', 8, {}, [
        text('slogan_1', '先攒到', { ...type.name, size: 28 }),
        text('trage_score', '45', { ...type.number, size: 40, on: 'gold' }),
        text('slogan_2', '只的队伍，打开树上的宝箱', { ...type.name, size: 28 }),
      ]),
    ],
  ),
  inline('scores', 8, { at: [0, -24] }, [
    text('my_words', '我抓到', { ...type.body, size: 24 }),
    text('my_score_label', '12', { ...type.number, size: 30 }),
    text('first_words', '只，队里最多', { ...type.body, size: 24 }),
    text('first_score_label', '20', { ...type.number, size: 30 }),
    text('last_words', '只', { ...type.body, size: 24 }),
  ]),
]);

const glows = (
  [
    [-330, 300, 60],
    [318, 214, 44],
    [-300, -210, 40],
    [340, -60, 64],
    [-346, 60, 36],
    [286, 372, 40],
  ] as const
).map(([x, y, side], i) => picture(`far_${i + 1}`, 'glow', { at: [x, y], size: [side, side] }, { tint: 0xffe98a }));

/** Lights in the whole forest, shown if the player's team has won. */
const feast = node(
  'feast',
  { active: false },
  [part(Opacity)],
  [
    picture('warmth', 'glow', { size: [1500, 1700] }, { tint: 0xffb84a }),
    ...Array.from({ length: 18 }, (_, i) =>
      picture(
        `light_${i}`,
        'glow',
        { at: [((i * 211) % 700) - 350, ((i * 149) % 900) - 450], size: [50 + ((i * 37) % 50), 50 + ((i * 37) % 50)] },
        { tint: 0xfff08a },
      ),
    ),
  ],
);

export default eventPage('firefly_match_view', {
  title: '萤火之夜',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  options: { hideWhenClickMask: false },
  behind: [
    art.picture('night', 'ground', { size: [1600, 2400] }),
    atTop('sky', [art.picture('moon', 'moon', { at: [-282, -214], scale: 0.9 })]),
    atBottom('wood_foot', [art.picture('wood', 'wood', { at: [0, 300], size: [1600, 800] })]),
  ],
  body: [
    ...glows,
    feast,
    art.picture('tree', 'tree', { at: [0, 31], size: [500, 930] }),
    node(
      'enemy_bottles',
      {},
      [],
      HOOK_Y.map((_, place) => lantern('theirs', place)),
    ),
    node(
      'self_bottles',
      {},
      [],
      HOOK_Y.map((_, place) => lantern('ours', place)),
    ),
    tag('our_sign', '我们', { at: [-300, 352], width: 112 }),
    tag('their_sign', '对手', { at: [300, 352], width: 112, color: 'mint' }),
    chest,
    board,
    node('treasures_bottom', {}, [], [team('enemy_firefly', 'theirs')]),
    node('treasures_top'),
    team('ours_firefly', 'ours'),
    rewards,
  ],
  foot: [
    button('collect_btn', '去抓萤火虫', { size: 'L', width: 380, at: [0, 78] }),
    roundButton('gift_btn', 'gift', { color: 'gold', side: 92, at: [-270, 84], active: false }),
  ],
  over: [node('check_button', { size: [1600, 2600], active: false }, [press()])],
});
