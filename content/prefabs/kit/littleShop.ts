// The little shop shows up to six gifts. Only the first gift is unlocked. When the player has taken or bought this
// gift, the next one is unlocked.

import { Opacity } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { arrowPosition, CELL, cellPosition, ROW_DISTANCE } from '#store/littleShop/path';
import { priceButton } from './buttons';
import { lowered } from './cardPage';
import { lookUp } from './cells';
import { chip, tag } from './marks';
import { type Frame, icon, inline, picture, sprite } from './picture';
import { within } from './place';
import { ITEMS, sheetPicture } from './store';
import { text, type } from './text';
import { dialog } from './view';

export const ATLAS = 'remote/-views/-littleshop/-atlas/stall/stall';
const GIFT_SIZE = [CELL.width, CELL.height] as const;

/** A reward of a gift. If `amount` is empty, only the picture is visible. */
export const reward = (name: string, shown: NodeDraft, amount: string, place: NodeProps = {}): NodeDraft => {
  const value = text('value', amount, { ...type.amount, size: 28, at: [0, -40], active: Boolean(amount) });
  const children = [shown, value];
  return node(name, { ...place, size: [96, 96] }, [lookUp(children)], children);
};
export const currencyReward = (shown: Frame, amount: string, name = 'reward'): NodeDraft =>
  reward(name, icon('icon', 88, { at: [0, 4] }, shown), amount);
export const itemReward = (shown: AtlasFrames[typeof ITEMS], amount = '', name = 'reward'): NodeDraft =>
  reward(name, sheetPicture('icon', ITEMS, shown, { size: [92, 92], at: [0, 4] }), amount);

export interface Gift {
  readonly rewards: readonly NodeDraft[];
  /** Price in money, such as "￥6". An empty string if the gift is free or costs a video. */
  readonly price: string;
  readonly video?: boolean;
  readonly isBargain?: boolean;
  readonly points?: string;
  readonly plate?: `big0${1 | 2 | 3 | 4 | 5 | 6}`;
  readonly locked?: boolean;
}

/** A gift of the little shop, with its rewards and its price. */
export function shopItem(name: string, gift: Gift, place: NodeProps = {}): NodeDraft {
  const { rewards, price, video, isBargain, points, plate, locked = false } = gift;
  const button = priceButton('buyButton', '', { width: 184, at: [0, -66] });
  const face = [
    inline('buttonLayout', 8, { at: [0, 6] }, [
      icon('priceIcon', 48, { active: Boolean(video) }, 'icon_video'),
      text('priceLabel', price, { ...type.number, size: 36, on: 'green', active: Boolean(price) }),
      text('free', '免费', { ...type.name, size: 30, on: 'green', active: !price }),
    ]),
  ];
  const bg = plate
    ? sheetPicture('bg', ATLAS, plate, { size: GIFT_SIZE })
    : node('bg', { size: GIFT_SIZE }, [sprite('card', { size: GIFT_SIZE })]);
  const children = [
    bg,
    inline('h_rewardLayout', 10, { at: [-10, 50] }, rewards),
    node(
      'points_node',
      { at: [CELL.width / 2 - 46, CELL.height / 2 - 26], active: Boolean(points) },
      [],
      [
        plate
          ? sheetPicture('points_icon', ATLAS, 'icon', { size: [34, 34], at: [-18, 0] })
          : icon('points_icon', 34, { at: [-18, 0] }),
        text('points', points ?? '', { ...type.number, size: 24, color: color.ink7, at: [14, 0] }),
      ],
    ),
    node(button.data.name, button.data, button.parts, face),
    node('mask', { size: GIFT_SIZE, active: locked }, [
      sprite('round', { size: GIFT_SIZE }, { tint: color.milk2 }),
      part(Opacity, { opacity: 96 }),
    ]),
    icon('lock', 60, { at: [-92, -58], active: locked }, 'lock'),
    tag('chaozhi', '超值', { width: 92, at: [44 - CELL.width / 2, CELL.height / 2 - 10], active: Boolean(isBargain) }),
  ];
  return node(name, { ...place, size: GIFT_SIZE }, [lookUp(children)], children);
}

const WIDTH = 702;
const HEIGHT = 920;
const LIST_SIZE = [630, 730] as const;
const at = within(WIDTH, HEIGHT);

const arrow = (index: number): NodeDraft => {
  const { x, y, angle } = arrowPosition(index);
  return sheetPicture('arrow', ATLAS, 'arrow', { at: [x, y], angle, size: [46, 46] });
};

export function littleShop(name: string, gifts: readonly Gift[] = [], points = false): NodeDraft {
  const bar = sprite('bar-track', { size: [330, 38] });
  const filling = picture('bar', 'bar-fill', { anchor: [0, 0.5], at: [-161, 0], size: [322 * 0.4, 30] });
  const cells = node(
    'content',
    { size: LIST_SIZE, anchor: [0.5, 1], at: [0, LIST_SIZE[1] / 2] },
    [],
    [
      sheetPicture('pipe', ATLAS, 'pipe', { size: [400, 580], at: [0, -ROW_DISTANCE * 1.5 - 6] }),
      node(
        'items',
        {},
        [],
        gifts.map((gift, i) =>
          shopItem('shop_item', { ...gift, locked: i > 0 }, { at: [cellPosition(i).x, cellPosition(i).y] }),
        ),
      ),
      node(
        'arrows',
        {},
        [],
        gifts.slice(1).map((_, i) => arrow(i)),
      ),
    ],
  );
  const view = node('view', { size: LIST_SIZE }, [part(StencilMask)], [cells]);
  const stall = node('bg_spine', { at: at(351, 8), scale: 0.8 }, [
    part(Skeleton, { data: asset('spine', 'remote/-views/-littleshop/-spine/stall/stall'), defaultAnimation: 'Idle' }),
  ]);
  const made = dialog(
    name,
    {
      title: '街角小摊',
      height: HEIGHT,
      width: WIDTH,
      behind: [stall],
      options: { showMask: true, destroyWhenClose: true },
      assets: {
        prefabs: (['shop_item', 'shop_merge_item', 'shop_resource'] as const).map((name) =>
          asset('prefab', `remote/-views/-littleshop/prefab/${name}`),
        ),
      },
    },
    [
      node(
        'points_area',
        { at: at(351, 112), size: [600, 84], active: points },
        [],
        [
          sheetPicture('icon', ATLAS, 'icon', { size: [60, 60], at: [-232, 0] }),
          node(
            'progress',
            { at: [-30, 0], size: [330, 38] },
            [bar, part(ProgressBar, { barSprite: componentOf(filling, Sprite), totalLength: 322, progress: 0.4 })],
            [
              filling,
              inline('exp', 0, {}, [
                text('exp_label', '12', { ...type.number, size: 26, on: 'gold' }),
                text('max_label', '/30', { ...type.number, size: 26, on: 'gold' }),
              ]),
            ],
          ),
          node(
            'next',
            { at: [206, 0], size: [92, 92] },
            [sprite('step-next', { size: [92, 92] })],
            [
              icon('reward_icon', 62, { at: [0, -3] }, 'gift'),
              text('reward_value', '×2', { ...type.amount, size: 26, at: [0, -34] }),
            ],
          ),
        ],
      ),
      text('hint', '拿走一份，下一份就摆上来', {
        ...type.body,
        size: 28,
        at: at(351, 106),
        width: 600,
        active: !points,
      }),
      node('scroll', { size: LIST_SIZE, at: at(351, 531) }, [part(ScrollView, { content: cells })], [view]),
      node('unlock', { active: false }, [
        part(Skeleton, { data: asset('spine', 'remote/-views/-littleshop/-spine/unlock/unlock') }),
      ]),
      chip('time', '2天 13:20:05', {
        width: 230,
        height: 46,
        icon: 'clock',
        labelName: 'time_label',
        at: at(351, 916),
      }),
    ],
  );
  return lowered(made, 150);
}
