// Seven days of small gifts. As it stands here it is the third day, and the second one was missed.
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { button, press } from '../../../kit/buttons';
import { lookUp } from '../../../kit/cells';
import { chip, tag } from '../../../kit/marks';
import { goodsCell } from '../../../kit/packs';
import { type Frame, inline, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { ITEMS, sheetPicture } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const SHEET = 'remote/signin/textures/signin';
const HEIGHT = 1010;
const WIDTH = 702;
const at = within(WIDTH, HEIGHT);
const TODAY = 2;

type Stamp = 'stamp_1' | 'stamp_2' | 'stamp_3' | 'stamp_4' | 'stamp_5' | 'stamp_6' | 'stamp_7';
type Gift = readonly [shown: Frame | Draft, amount: string];

const ball = sheetPicture('goods', ITEMS, 'prop/item_prop_1f52e', { size: [74, 74], at: [0, 4] });

/** What lies in each day. */
const days: readonly (readonly Gift[])[] = [
  [
    ['res_1', '×30'],
    ['res_3', '×20'],
  ],
  [
    ['res_2', '×5'],
    ['res_3', '×20'],
  ],
  [
    ['gift', ''],
    ['res_3', '×30'],
  ],
  [['res_1', '×50']],
  [
    ['res_2', '×8'],
    ['res_3', '×30'],
  ],
  [
    [ball, ''],
    ['res_3', '×40'],
  ],
  [
    ['res_2', '×20'],
    ['res_1', '×60'],
    ['res_3', '×60'],
  ],
];

/** The number of a day on its tab: mint today, coral otherwise. */
const day = (name: string, number: string, shade: 'mint' | 'coral', active: boolean, y: number): Draft => {
  const made = tag(name, `第 ${number} 天`, { width: 124, color: shade, at: [0, y] });
  for (const child of made.children) Object.assign(child.data, { name: 'day_label' });
  return node(name, { ...made.data, active }, made.parts, made.children);
};

function cell(index: number): Draft {
  const last = index === 6;
  const size = last ? ([624, 170] as const) : ([196, 232] as const);
  const place = last ? at(351, 752) : at(141 + 210 * (index % 3), 262 + 250 * Math.floor(index / 3));
  const today = index === TODAY;
  const taken = index < TODAY && index !== 1;
  const missed = index === 1;
  const gifted = days[index] ?? [];
  const side = last ? 108 : gifted.length > 1 ? 86 : 112;
  const gifts = gifted.map(([shown, amount]) => goodsCell(shown, amount, {}, side));
  const top = size[1] / 2 - 8;
  const children = [
    picture('bg', 'card', { size, active: !today }),
    picture('bg_today', 'card-ready', { size, active: today }),
    inline('rewards', last ? 24 : 6, { at: [0, last ? -8 : missed ? 22 : 0] }, gifts),
    node(
      'cover',
      { size, active: taken },
      [],
      [
        picture('veil', 'round', { size: [size[0] - 8, size[1] - 14], at: [0, 3] }, { tint: color.milk1 }),
        sheetPicture('stamp', SHEET, `stamp_${index + 1}` as Stamp, { at: [0, -6], size: [128, 128] }),
      ],
    ),
    day('purple_label', String(index + 1), 'coral', !today, top),
    day('green_label', String(index + 1), 'mint', today, top),
    node('signin_btn', { size }, [press()]),
    button('re_signin_btn', '补签', {
      size: 'S',
      color: 'blue',
      width: 148,
      icon: 'icon_video',
      iconName: 'icon_ad',
      at: [0, 44 - size[1] / 2],
      active: missed,
    }),
  ];
  return node(`item${index}`, { size, at: place }, [lookUp(children)], children);
}

const rays = node('title_light', { at: [0, HEIGHT / 2], size: [1100, 1100] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
]);
const host = node('host', { at: at(78, 34), scale: 1.05 }, [
  part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1'), defaultAnimation: 'NormalIdle1' }),
]);

export default dialog(
  'sign_in_view',
  {
    title: '每日签到',
    height: HEIGHT,
    width: WIDTH,
    behind: [rays, host],
    assets: {
      prefabs: [asset('prefab', 'remote/-views/giftpack/parts/gift_box_goods')],
      atlas: [asset('spriteAtlas', SHEET)],
    },
  },
  [
    text('hint', '每天来坐坐，糯米都给你留一份', { ...type.body, at: at(351, 92), width: 560 }),
    node('items', {}, [], [0, 1, 2, 3, 4, 5, 6].map(cell)),
    button('signin_btn', '签到', { size: 'L', width: 360, at: at(351, 922) }),
    button('signined_btn', '已签到', { size: 'L', width: 360, color: 'grey', at: at(351, 922), active: false }),
    chip('clock', '02:13:45', { icon: 'clock', labelName: 'time_label', at: at(606, 922), active: false }),
  ],
);
