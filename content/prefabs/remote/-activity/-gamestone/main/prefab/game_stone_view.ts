import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button, press, roundButton, touch } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { bubble } from '../../../../../kit/marks';
import { panel } from '../../../../../kit/panels';
import { inline, picture, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-gamestone/main';
const stones = artOf(`${FOLDER}/textures/stones`);
const art = artOf(`${FOLDER}/textures/texture`);
const at = within(750, 960);

const PANEL_SIZE = [702, 752] as const;
/** Middle of the map. `MAX_MAP_SIZE` is the side length of the largest map with its frame. */
const MAP_POSITION = at(375, 632);
const MAX_MAP_SIZE = 7 * 80 + 30;

const figure = (name: string, file: string, place: NodeProps = {}): NodeDraft =>
  node(name, { ...place, active: false }, [part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`) })]);

/** Each gem in the crown: x and y of its middle, and its side length. y is measured downwards. */
const places = [
  [0, 4, 96],
  [-88, 12, 80],
  [88, 12, 80],
  [-152, 22, 56],
  [152, 22, 56],
  [-120, -46, 42],
  [120, -46, 42],
] as const;

const crown = node(
  'wangguan',
  { at: at(375, 126) },
  [],
  [
    art.picture('gold', 'crown'),
    node(
      'stones_trough',
      {},
      [],
      places.map(([x, y, side], i) =>
        node(
          `t${i + 1}`,
          { at: [x, -y - side / 2], size: [side, side], anchor: [0.5, 0] },
          [part(Sprite)],
          [node('gem', { at: [0, side / 2], size: [side, side] }, [part(Sprite)])],
        ),
      ),
    ),
    node('guid_huangguang', { size: [460, 210], at: [0, -20] }),
  ],
);

const reward = node(
  'treasure_box',
  { ...touch, at: at(640, 268), size: [92, 92] },
  [press()],
  [art.picture('chest', 'chest')],
);
const tips = node(
  'di_tips',
  { at: at(560, 366), active: false },
  [],
  [
    bubble('paper', { width: 300, height: 128 }),
    picture('tail', 'tail', { at: [80, 75], scale: [1, -1] }),
    inline('level_reward', 12, {}, []),
  ],
);

const map = node(
  'level_mask',
  { at: MAP_POSITION, size: [MAX_MAP_SIZE, MAX_MAP_SIZE] },
  [part(StencilMask)],
  [
    node(
      'di_bs',
      { size: [MAX_MAP_SIZE, MAX_MAP_SIZE] },
      [stones.sprite('snow', { size: [MAX_MAP_SIZE, MAX_MAP_SIZE] })],
      [node('ground_layout'), node('stone_layout'), node('ice_layout')],
    ),
    node('guid_board', { size: [MAX_MAP_SIZE, MAX_MAP_SIZE] }),
  ],
);

/** The number of pickaxes left, and a button to get more. */
const stock = node(
  'pickaxes',
  { at: [-222, 98], size: [216, 76] },
  [sprite('pill', { size: [216, 76] })],
  [
    art.picture('pickaxe', 'pickaxe', { at: [-76, 4], size: [88, 88] }),
    text('pickaxe_value', '5', { ...type.number, size: 40, at: [7, 2], width: 84 }),
    roundButton('add_btn', 'sign-plus', { color: 'green', side: 58, at: [80, 0], active: false }),
  ],
);

export default eventPage('game_stone_view', {
  title: '宝石矿洞',
  ground: stones.sprite('ground', { size: [1600, 2400] }),
  cloth: false,
  behind: scenery({ art: stones, floor: 0xf1faff }),
  assets: {
    atlas: [stones.atlas, art.atlas],
    prefabs: ['ice_cake', 'rewards', 'gaozi'].map((name) => asset('prefab', `${FOLDER}/prefab/${name}`)),
  },
  head: [roundButton('gift_btn', 'gift', { color: 'gold', side: 80, at: [315, -156], active: false })],
  body: [
    node('light_2', { at: at(375, 126), active: false }, [
      ...art.picture('', 'rays', { size: [860, 860] }).parts,
      part(Opacity, { opacity: 220 }),
    ]),
    art.picture('bear', 'bear', { at: at(84, 130), scale: 0.86 }),
    art.picture('koala', 'koala', { at: at(666, 130), scale: 0.86 }),
    crown,
    panel('panel', { at: at(375, 584), size: PANEL_SIZE }),
    picture('badge', 'medal-blue', { at: at(108, 270), size: [88, 88] }, {}, [
      text('level_label', '1', { ...type.number, size: 40, on: 'blue', at: [0, 4] }),
    ]),
    progressBar('speed_bg', { width: 410, height: 40, label: '0/2', at: at(366, 270) }),
    reward,
    map,
    tips,
    node('dis_mask', { size: [1600, 2400], active: false }, [press()]),
    node(
      'stone_animation_layer',
      { at: MAP_POSITION },
      [],
      [
        figure('bksyx', 'shine', { scale: 2.4 }),
        figure('kcl2', 'shine'),
        figure('light', 'light', { scale: 0 }),
        figure('bsc', 'shine', { scale: 0.7 }),
        figure('kcl', 'shine', { scale: 0.5 }),
      ],
    ),
  ],
  foot: [stock, button('go_btn', '去合成', { size: 'L', width: 360, at: [100, 98] })],
});
