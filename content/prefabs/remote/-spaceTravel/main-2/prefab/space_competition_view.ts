import { Opacity } from '#engine/components/Opacity';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, press } from '../../../../kit/buttons';
import { eventPage } from '../../../../kit/event';
import { chip } from '../../../../kit/marks';
import { picture } from '../../../../kit/picture';
import type { Spot } from '../../../../kit/place';
import { type RaceLane, raceTarget, raceTrack, raceWaiting } from '../../../../kit/race';
import { spaceArt as art, planetArt, spaceFigure } from '../../../../kit/space';
import { text, type } from '../../../../kit/text';

const FOLDER = 'remote/-spaceTravel/main-2/prefab/';

/** Paths of the ships. The player's ship is in the middle. */
const lanes: readonly RaceLane[] = [0, -142, 142, -284, 284].map((x) => ({
  start: [x, -332],
  path: [
    [x, -250],
    [x * 0.94, -110],
    [x * 0.78, 0],
    [x * 0.62, 128],
  ],
}));

/** Positions of the reward boxes for places 1 to 5. The box for place 1 is in the middle. */
const boxes: readonly Spot[] = [
  [0, 36],
  [-136, 10],
  [136, 10],
  [-268, -28],
  [268, -28],
];
type Place = 1 | 2 | 3 | 4 | 5;
const box = (place: number, at: Spot): NodeDraft =>
  node(
    `icon_spacebox_${place}`,
    { at },
    [],
    [
      picture(`light_${place}`, 'glow', { size: [150, 150] }, { tint: color.gold3, additive: true }),
      node(
        `spacebox_${place}`,
        { size: [96, 92], touch: [124, 124] },
        [press()],
        [
          art.picture(`chest_${place}`, `box_${place as Place}`, { scale: place === 1 ? 1.24 : 1 }),
          art.picture(`medal_${place}`, `medal_${place as Place}`, { at: [34, -26], scale: 0.62 }),
        ],
      ),
    ],
  );

/** Planets in the background. */
const far: readonly (readonly [name: '5' | '9' | '12', at: Spot, scale: number])[] = [
  ['5', [-316, 84], 0.6],
  ['9', [330, 66], 0.5],
  ['12', [-346, -58], 0.36],
];

const competition = node(
  'page_competition',
  { size: [750, 960] },
  [],
  [
    ...far.map(([name, at, scale]) => planetArt.picture(`far_${name}`, name, { at, scale })),
    art.picture('river', 'river', { size: [740, 760], at: [0, -84] }),
    art.picture('shore', 'shore', { size: [760, 220], at: [0, 226] }),
    ...lanes.map(({ start: [x, y] }, i) => art.picture(`pad_${i + 1}`, 'pad', { at: [x, y + 4] })),
    node(
      'reward',
      { size: [670, 200], at: [0, 264] },
      [],
      boxes.map((at, i) => box(i + 1, at)),
    ),
    ...raceTrack(lanes, [0, -230]),
    raceWaiting('正在等另外四艘飞船', { at: [0, 60] }),
    chip('double_tip', '双倍体力，也多一分', { words: true, width: 300, height: 46, at: [0, -456] }),
  ],
);

const tip = node(
  'tip',
  { at: [0, 424] },
  [],
  [
    node(
      'competition',
      {},
      [],
      [
        picture('tip_ground', 'chip', { size: [430, 62] }),
        raceTarget('合成', '次，就到终点', {}),
        node('guide', { size: [430, 76] }),
      ],
    ),
    node(
      'travel',
      // Just above the buttons, because this text would cover a planet at the top.
      { at: [0, -868], active: false },
      [],
      [
        picture('travel_ground', 'chip', { size: [470, 62] }),
        text('travel_words', '路上的礼物，都是你的', { ...type.body, color: color.white }),
      ],
    ),
  ],
);

const travel = node(
  'travel_button',
  { at: [-286, 92], size: [116, 116] },
  [press()],
  [
    picture('travel_face', 'disc', { size: [116, 116] }, { tint: 0xffe9b8 }),
    planetArt.picture('travel_icon', '0', { at: [0, 10], scale: 0.62 }),
    picture('travel_count', 'pill', { size: [62, 36], at: [0, -46] }),
    text('travel_label', '1', { ...type.number, size: 26, at: [0, -46] }),
  ],
);

/** The button on the map that leads back to the race. */
const back = node(
  'competition_btn',
  { at: [-286, 92], size: [116, 116], active: false },
  [press()],
  [
    picture('back_face', 'disc', { size: [116, 116] }, { tint: 0xffe9b8 }),
    art.picture('back_icon', 'rocket', { at: [0, 4], scale: 0.84 }),
  ],
);

export default eventPage('space_competition_view', {
  title: '星际快递',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  cloth: false,
  behind: [
    art.picture('stars', 'stars', { size: [1600, 2400] }, [], { tiled: true }),
    spaceFigure('spine', 'BG', 'BG'),
  ],
  assets: {
    prefabs: [
      ...['player', 'box_detail', 'loading'].map((name) => asset('prefab', FOLDER + name)),
      asset('prefab', 'remote/-spaceTravel/travel/prefab/page_travel'),
    ],
    atlas: [planetArt.atlas],
  },
  body: [competition, node('container', {}), tip],
  foot: [
    button('goto_broad', '去合成', { size: 'L', width: 340, at: [20, 84] }),
    button('goto_new', '出发', { size: 'L', width: 340, at: [20, 84], active: false }),
    travel,
    back,
  ],
  over: [
    node(
      'page_complete',
      { active: false },
      [part(Opacity)],
      [
        picture('dark', 'disc', { size: [2600, 2600] }, { tint: 0x2b1638 }),
        picture('guang', 'glow', { size: [900, 900], at: [0, 40] }, { tint: color.gold3, additive: true }),
        text('new', '飞向新的星球！', { ...type.ribbon, on: 'gold', at: [0, 330] }),
        node('space', { at: [0, 40] }, [planetArt.sprite('1')]),
      ],
    ),
    node('animation', {}),
  ],
});
