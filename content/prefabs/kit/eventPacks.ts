// Windows with the packs of a live event: as rows below each other (`eventPacks`), or in three sizes side by side
// (`threePacks`).

import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { button, closeButton, priceButton } from './buttons';
import { lookUp } from './cells';
import { tag } from './marks';
import { type PackOptions, packCell } from './packs';
import { card, ribbon } from './panels';
import { icon, inline, picture, sprite } from './picture';
import { within } from './place';
import { PACKS, type Pack, packPicture, type Stage, stage } from './store';
import { text, type } from './text';
import { dialog, viewParts } from './view';

const GOODS_PREFAB = 'remote/-views/giftpack/parts/gift_box_goods';
const PACK_DISTANCE = 288;
/** Size of the area beside the picture of a pack. */
const GOODS_SIZE = [416, 238] as const;

/** The remaining time. "over_label" replaces "time_label" after the end of the event. */
function times(at: readonly [number, number]): readonly NodeDraft[] {
  const style = { ...type.name, size: 24, color: color.white, at: [at[0] + 20, at[1]] } as const;
  return [
    picture('time_ground', 'chip', { size: [236, 48], at }),
    icon('time_clock', 54, { at: [at[0] - 92, at[1] + 2] }, 'clock'),
    text('time_label', '2天 13:20:05', style),
    text('over_label', '已结束', { ...style, active: false }),
  ];
}

export type EventPack = readonly [ground: Stage, options: Omit<PackOptions, 'at'>];

/** Covers the daily pack when it is sold out, and shows the time until the player can buy the pack again. */
function soldOutLayer(place: NodeProps): readonly NodeDraft[] {
  const over = within(...GOODS_SIZE);
  return [
    node(
      'sold',
      { ...place, size: GOODS_SIZE },
      [],
      [
        node('mask', { size: GOODS_SIZE, active: false }, [
          sprite('round', { size: GOODS_SIZE }, { tint: color.milk0 }),
        ]),
        node(
          'gift_time_layout',
          { active: false },
          [],
          [
            text('gift_time_hint', '今天的买走啦，下一份还要等', { ...type.body, size: 26, at: over(208, 96) }),
            text('gift_time_label', '13时45分', { ...type.name, size: 30, at: over(208, 144) }),
          ],
        ),
      ],
    ),
  ];
}

/** A window with one row for each pack. `daily`: the first pack can be bought once a day. */
export function eventPacks(
  name: string,
  title: string,
  packs: readonly EventPack[],
  { daily = false } = {},
): NodeDraft {
  const height = packs.length * PACK_DISTANCE + 170;
  const at = within(750, height);
  const rays = node('rays', { size: [1500, 1500] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]);
  const children = [
    rays,
    ribbon('title', title, { at: at(375, 60) }),
    ...times(at(375, 142)),
    ...packs.map(([ground, options], i) =>
      packCell(`activity_box_item_style_${i}`, ground, { ...options, at: at(375, 170 + PACK_DISTANCE * (i + 0.5)) }),
    ),
    ...(daily ? soldOutLayer({ at: at(498, 170 + PACK_DISTANCE / 2 - 3) }) : []),
    closeButton({ at: at(690, 66) }),
  ];
  return node(
    name,
    { size: [750, height] },
    [
      ...viewParts(children, { options: { showMask: true, viewAnimation: ViewAnimation.Pop } }),
      part(Widget, { horizontalCenter: 0, verticalCenter: 0 }),
    ],
    children,
  );
}

// A pack in the window `threePacks`: one of the three packs side by side, or the small daily pack.

interface Size {
  readonly pack: Pack;
  readonly title: string;
  readonly price: string;
  readonly ground: Stage;
  readonly goods?: readonly NodeDraft[];
}

const holders = (children: readonly NodeDraft[]) => [
  lookUp(children),
  part(AssetHolder, { prefabs: [asset('prefab', GOODS_PREFAB)], atlas: [asset('spriteAtlas', PACKS)] }),
];

const COLUMN_SIZE = [196, 528] as const;
const pairs = part(Layout, {
  type: LayoutType.Grid,
  resizeMode: ResizeMode.Container,
  columns: 2,
  centred: true,
  spacingX: 8,
  spacingY: 8,
});
/** One of the three packs: its picture, its contents and its price below each other. */
function column(index: number, { pack, title, price, ground, goods = [] }: Size, place: NodeProps): NodeDraft {
  const from = within(...COLUMN_SIZE);
  const inside = node(
    'disNode',
    { size: COLUMN_SIZE },
    [],
    [
      card('card', { size: COLUMN_SIZE }),
      stage('stage', ground, { size: [176, 170], at: from(98, 96) }),
      packPicture('pack_img', pack, 0.66, { at: from(98, 92) }),
      text('card_name', title, { ...type.name, at: from(98, 206), width: 176 }),
      inline('layout', 0, { at: from(98, 318) }, [
        node('goodsLayer', { size: [192, 192], scale: 0.88 }, [pairs], goods),
      ]),
      text('buy_count', '', { ...type.least, color: color.ink5, at: from(98, 420), active: false }),
      priceButton('buyBtn', price, { width: 172, labelName: 'priceLabel', at: from(98, 474) }),
      button('buied_btn', '已购买', { color: 'grey', width: 172, at: from(98, 474), active: false }),
    ],
  );
  return node(`activity_box_item_style_${index}`, { ...place, size: COLUMN_SIZE }, holders([inside]), [inside]);
}

const ROW_SIZE = [606, 168] as const;
/** Size of the cover over the sold-out daily pack. It fits inside of the card's border. */
const SOLD_OUT_SIZE = [592, 148] as const;
/** The small daily pack, above the three others. */
function daily({ pack, title, price, ground, goods = [] }: Size, place: NodeProps): NodeDraft {
  const from = within(...ROW_SIZE);
  const inside = node(
    'disNode',
    { size: ROW_SIZE },
    [],
    [
      card('card', { size: ROW_SIZE }),
      stage('stage', ground, { size: [146, 138], at: from(90, 80) }),
      packPicture('pack_img', pack, 0.54, { at: from(90, 78) }),
      text('card_name', title, { ...type.name, align: 'left', at: from(182, 36), width: 190 }),
      inline('layout', 0, { at: from(182, 106), anchor: [0, 0.5] }, [
        inline('goodsLayer', 8, { anchor: [0, 0.5] }, goods),
      ]),
      text('buy_count', '限购1次', { ...type.least, color: color.ink5, at: from(500, 34) }),
      priceButton('buyBtn', price, { width: 172, labelName: 'priceLabel', at: from(500, 96) }),
      button('buied_btn', '已购买', { color: 'grey', width: 172, at: from(500, 96), active: false }),
    ],
  );
  return node('activity_box_item_style_0', { ...place, size: ROW_SIZE }, holders([inside]), [inside]);
}

const HEIGHT = 1078;
const WIDTH = 702;

export function threePacks(
  name: string,
  type_: number,
  title: string,
  first: Size,
  others: readonly [Size, Size, Size],
  filled = false,
): NodeDraft {
  const folder = `remote/-activity/-activity_three_gift_pack/-all/-activity${type_}/common`;
  const at = within(WIDTH, HEIGHT);
  const sold = node(
    'sold',
    { at: at(351, 405) },
    [],
    [
      node('mask', { size: SOLD_OUT_SIZE, active: false }, [
        sprite('round', { size: SOLD_OUT_SIZE }, { tint: color.milk1 }),
      ]),
      node(
        'gift_time_layout',
        { active: false },
        [],
        [
          text('gift_time_hint', '下一份还要等', { ...type.body, size: 26, at: [-64, 0] }),
          text('gift_time_label', '13时45分', { ...type.name, size: 26, at: [121, 0] }),
        ],
      ),
    ],
  );
  return dialog(name, { title, height: HEIGHT, width: WIDTH, options: { showMask: true, destroyWhenClose: true } }, [
    stage('stage', 'stage_mint', { size: [606, 214], at: at(351, 194) }, [
      picture('shine', 'glow', { size: [560, 260] }),
    ]),
    node('bg_img', { at: at(351, 178), size: [250, 228], active: filled }, [
      part(
        Sprite,
        filled ? { spriteFrame: asset('spriteFrame', `${folder}/texture/texture${SPRITE_FRAME_SUFFIX}`) } : {},
      ),
    ]),
    node('bg_spine', { at: at(534, 170), active: filled }, [
      part(Skeleton, filled ? { data: asset('spine', `${folder}/spine/spine`), defaultAnimation: 'idle' } : {}),
    ]),
    ...times(at(351, 296)),
    daily(first, { at: at(351, 408) }),
    sold,
    node(
      'short_sale',
      { at: at(120, 326) },
      [],
      [
        tag('short_sale_ground', '', { width: 116, at: [0, 2] }),
        text('short_sale_label', '每天一次', { ...type.name, size: 22, on: 'coral', at: [0, 2] }),
      ],
    ),
    ...others.map((size, i) => column(i + 1, size, { at: at(146 + 205 * i, 778) })),
  ]);
}
