import { asset, type Draft, node } from '#engine/prefab/builder';
import { progressBar } from '../../../../../../kit/bars';
import { button, press } from '../../../../../../kit/buttons';
import { eventPage } from '../../../../../../kit/event';
import { chip, redDot } from '../../../../../../kit/marks';
import { picture } from '../../../../../../kit/picture';
import type { Spot } from '../../../../../../kit/place';
import { type RaceLane, raceTarget, raceTrack, raceWaiting } from '../../../../../../kit/race';
import { skyArt as art } from '../../../../../../kit/sky';
import { text, type } from '../../../../../../kit/text';

const FOLDER = 'remote/-activity/-sky/-competition/';
type Place = 1 | 2 | 3 | 4 | 5;

const lanes: readonly RaceLane[] = [0, -142, 142, -284, 284].map((x, i) => ({
  start: [x, -348],
  way: [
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
const box = (place: Place, at: Spot): Draft =>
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
          art.picture(`chest_${place}`, `box_${place}`, { scale: place === 1 ? 1.16 : 0.96 }),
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
    art.picture('arch', 'rainbow', { size: [720, 370], at: [0, 230], active: false }),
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

/** While a rainbow stands: how long it does. */
const rainbow = node(
  'sky_rainbow',
  { at: [286, 100], size: [126, 120], active: false },
  [],
  [
    art.picture('rainbow_icon', 'rainbow', { size: [124, 64], at: [0, 16] }),
    picture('rainbow_ground', 'chip', { size: [104, 38], at: [0, -36] }),
    text('rainbow_end_time', '04:59', { ...type.number, size: 24, color: 0xffffff, at: [0, -36] }),
  ],
);

export default eventPage('sky_competition_view', {
  title: '热气球大赛',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  assets: {
    prefabs: [
      asset('prefab', `${FOLDER}player_view/prefab/player`),
      asset('prefab', `${FOLDER}reward_detail/prefab/box_detail`),
    ],
  },
  body: [competition, tip],
  foot: [
    button('goto_broad', '去合成', { size: 'L', width: 320, at: [0, 84] }),
    button('goto_new', '起飞', { size: 'L', width: 320, at: [0, 84], active: false }),
    note,
    rainbow,
  ],
});
