import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/constants/style';
import { progressBar } from '../../../../../../kit/bars';
import { button, press } from '../../../../../../kit/buttons';
import { eventPage } from '../../../../../../kit/event';
import { bubble, chip, redDot, tapHint } from '../../../../../../kit/marks';
import { picture, sprite } from '../../../../../../kit/picture';
import type { Spot } from '../../../../../../kit/place';
import { tapArea } from '../../../../../../kit/prizes';
import { type RaceLane, raceTarget, raceTrack, raceWaiting } from '../../../../../../kit/race';
import { skyArt as art, skyFigure } from '../../../../../../kit/sky';
import { text, type } from '../../../../../../kit/text';

const FOLDER = 'remote/-activity/-sky/-competition/';
type Place = 1 | 2 | 3 | 4 | 5;

const lanes: readonly RaceLane[] = [0, -142, 142, -284, 284].map((x, i) => ({
  start: [x, -348],
  path: [
    [x, -290],
    [x + (i % 2 ? 26 : -26), -150],
    [x * 0.92 - (i % 2 ? 26 : -26), -20],
    [x * 0.88, 96],
  ],
}));
const clouds: readonly Spot[] = [
  [0, 30],
  [-140, -4],
  [140, -4],
  [-274, 26],
  [274, 26],
];
const box = (place: Place, at: Spot): NodeDraft =>
  node(
    `icon_spacebox_${place}`,
    { at },
    [],
    [
      art.picture(`cloud_${place}`, 'cloud', { size: [150, 70], at: [0, -40] }),
      node(
        `spacebox_${place}`,
        { size: [96, 92], touch: [124, 124] },
        [press()],
        [
          art.picture(`chest_${place}`, `box_${place}`, {}),
          art.picture(`medal_${place}`, `medal_${place}`, { at: [34, -26], scale: 0.62 }),
        ],
      ),
    ],
  );

const competition = node(
  'page_competition',
  { size: [750, 960] },
  [],
  [
    node(
      'arch',
      { at: [0, 230], active: false },
      [],
      [
        art.picture('bow', 'rainbow', { size: [720, 370] }),
        ...[-286, 286].map((x, i) => art.picture(`foot_${i + 1}`, 'cloud', { at: [x, -178], size: [200, 94] })),
      ],
    ),
    ...lanes.map(({ start: [x, y] }, i) => art.picture(`pad_${i + 1}`, 'cloud', { at: [x, y], size: [140, 66] })),
    node(
      'reward',
      { size: [670, 180], at: [0, 262] },
      [],
      clouds.map((at, i) => box((i + 1) as Place, at)),
    ),
    ...raceTrack(lanes, [0, -230]),
    raceWaiting('正在等另外四只气球', { at: [0, 20] }),
    chip('double_tip', '双倍体力，也多一分', { words: true, width: 300, height: 46, at: [0, -458] }),
  ],
);

const tip = node(
  'tip',
  { at: [0, 424], size: [430, 76] },
  [],
  [picture('tip_ground', 'chip', { size: [430, 62] }), raceTarget('合成', '次，就到云端', {})],
);

const note = node(
  'sky_note',
  { at: [-286, 100], size: [116, 130] },
  [press()],
  [
    art.picture('note_icon', 'note', { at: [0, 16] }),
    progressBar('note_progressBar', {
      width: 116,
      height: 28,
      at: [0, -48],
      label: '10/30',
      labelName: 'note_progress_label',
    }),
    redDot('note_dot', { at: [44, 60], active: false }),
  ],
);

/** The rainbow, with its remaining time. A tap explains its effect. */
const rainbow = node(
  'sky_rainbow',
  { at: [286, 100], size: [126, 120], active: false },
  [press()],
  [
    bubble('rainbow_tips', { width: 300, height: 108, tail: 100, at: [-82, 116], active: false }, [
      text('rainbow_words', '彩虹消失前到终点，\n多得一份礼物！', {
        ...type.body,
        size: 26,
        at: [0, 37],
        width: 270,
        wraps: true,
      }),
    ]),
    art.picture('rainbow_icon', 'rainbow', { size: [124, 64], at: [0, 16] }),
    picture('rainbow_ground', 'chip', { size: [104, 38], at: [0, -36] }),
    text('rainbow_end_time', '04:59', { ...type.number, size: 24, color: 0xffffff, at: [0, -36] }),
  ],
);

const DIM_PLACE = { size: [1600, 2400] } as const;

/** The star with the extra reward for finishing a race during a rainbow. */
const star = node(
  'star_node',
  { active: false, size: [750, 1334] },
  [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })],
  [
    node('star_dim', DIM_PLACE, [
      sprite('white', DIM_PLACE, { tint: color.dim }),
      part(Opacity, { opacity: dimOpacity.popup }),
    ]),
    node(
      'star',
      {},
      [],
      [
        picture('star_light', 'glow', { size: [620, 620] }, { tint: color.gold3, additive: true }),
        art.picture('star_picture', 'star', { scale: 2 }),
      ],
    ),
    tapHint('点一下星星', [0, -220], 'star_hint'),
    tapArea('star_btn'),
  ],
);

const GREEN_PLACE = { size: [1600, 900] } as const;

/** The background of the race. It moves down when the player gets meteor pieces. */
const heaven = node(
  'heaven',
  {},
  [],
  [
    ...(
      [
        [-250, 420, 1.1],
        [300, 250, 0.9],
        [-330, 60, 0.8],
        [210, -90, 1.2],
        [-90, 760, 1.3],
        [330, 900, 1],
      ] as const
    ).map(([x, y, scale], i) =>
      node(
        `mist_${i}`,
        { at: [x, y], scale },
        [part(Opacity, { opacity: 120 })],
        [art.picture(`cloud_far_${i}`, 'cloud')],
      ),
    ),
    ...(
      [
        [-330, 840],
        [-90, 1010],
        [120, 900],
        [290, 1030],
        [-210, 1130],
        [40, 1150],
      ] as const
    ).map((at, i) => art.picture(`heaven_star_${i}`, 'star', { at, scale: i % 2 ? 0.3 : 0.46 })),
    art.picture('meadow', 'meadow', { size: [1200, 300], at: [0, -360] }),
    node('green', { ...GREEN_PLACE, at: [0, -958] }, [sprite('white', GREEN_PLACE, { tint: 0x84cf7c })]),
  ],
);

export default eventPage('sky_competition_view', {
  title: '热气球大赛',
  cloth: false,
  ground: art.sprite('ground', { size: [1600, 2400] }),
  assets: {
    prefabs: [
      asset('prefab', `${FOLDER}player_view/prefab/player`),
      asset('prefab', `${FOLDER}reward_detail/prefab/box_detail`),
    ],
    sprites: ([1, 2, 3, 4, 5] as const).flatMap((place) => [art.frame(`box_${place}`), art.frame(`medal_${place}`)]),
  },
  behind: [heaven],
  over: [star, skyFigure('liuxing', '-competition/liuxing/liuxing', 'meteor2', { active: false })],
  body: [
    competition,
    tip,
    chip('game_over', '比赛结束了，心愿还能许', { words: true, width: 360, height: 56, at: [0, 20], active: false }),
  ],
  foot: [
    button('goto_broad', '去合成', { size: 'L', width: 320, at: [0, 84] }),
    button('goto_new', '起飞', { size: 'L', width: 320, at: [0, 84], active: false }),
    note,
    rainbow,
  ],
});
