import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { button, press } from '../../../../kit/buttons';
import { townArt as art, candies, giftIcon, TOWN } from '../../../../kit/candyTown';
import { lookUp } from '../../../../kit/cells';
import { confetti } from '../../../../kit/clips';
import { chip } from '../../../../kit/marks';
import { picture, sprite } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { actor } from '../../../../kit/stage';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 780;
const at = within(630, HEIGHT);
const CELL_SIZE = [250, 236] as const;

/** Characters and confetti at the castle, where the road ends. */
const friends = [
  actor('left_friend', 'remote/tasknpcspine-j/NPC5', { plays: 'NormalIdle3', at: [-226, 4], scale: 0.86 }),
  actor('right_friend', 'remote/tasknpcspine-j/NPC3', { plays: 'NormalIdle3', at: [226, 4], scale: 0.86 }),
  confetti('paper', { at: [0, 110] }, { playOnLoad: true }),
];

const houses = node(
  'houses',
  { at: [0, -102] },
  [],
  [1, 2, 3, 4, 5, 6, 7].map((i) =>
    node(
      `house_${i}`,
      { scale: 0.8, active: false },
      [part(Skeleton, { data: asset('spine', `${TOWN}/spine/house_${i}`), defaultAnimation: 'idle' })],
      i === 7 ? friends : [],
    ),
  ),
);

/**
 * One of the two rewards of a building: the free reward for every player, or the large reward that only one player can
 * get.
 */
const offer = (name: string, words: string, x: number, foot: readonly NodeDraft[]): NodeDraft =>
  node(
    name,
    { at: at(x, 424), size: CELL_SIZE },
    [sprite('want', { size: CELL_SIZE }), press()],
    [
      picture(`${name}_chosen`, 'want-ok', { size: CELL_SIZE, active: false }),
      text(`${name}_words`, words, { ...type.name, size: 26, at: [0, 88] }),
      ...giftIcon(`${name}_icon`, 104, [0, 14]),
      node(`${name}_tick`, { at: [78, 40], active: false }, [], [picture('check', 'check', { scale: 1.5 })]),
      ...foot,
    ],
  );
const told = (name: string, words: string) =>
  text(name, words, { ...type.body, at: [0, -84], width: 220, color: color.mint7, active: false });

const gifts = node(
  'gifts_layer',
  {},
  [],
  [
    offer('freeItem', '到店礼', 180, [
      text('cost2', '白送', { ...type.name, at: [0, -84], color: color.coral7 }),
      told('hasReceived2', '已收下'),
    ]),
    offer('expensiveItem', '唯一大奖', 450, [candies('cost_num', '36', [-8, -84], 34), told('hasReceived1', '已兑换')]),
    text('tip', '大奖只有一份，先换先得', { ...type.body, at: at(315, 566), width: 540 }),
  ],
);

const end = node(
  'end_point',
  { active: false },
  [],
  [1, 2, 3, 4].map((i) => {
    const size = [534, 72] as const;
    const children = [
      picture('own', 'card-ready', { size, active: false }),
      art.picture('rank_icon', `${i as 1 | 2 | 3 | 4}`, { at: [-224, 2], scale: 0.8 }),
      text('name', '小满', { ...type.player, size: 26, align: 'left', at: [-180, 0], width: 150 }),
      ...giftIcon('reward_1', 56, [70, 0]),
      ...giftIcon('reward_2', 56, [180, 0]),
    ];
    return node(
      `place_${i}`,
      { at: at(315, 342 + (i - 1) * 76), size },
      [sprite('inset', { size }), lookUp(children)],
      children,
    );
  }),
);

export default dialog(
  'candy_pop_reward_view',
  {
    title: '糖果屋',
    ribbonWidth: 420,
    height: HEIGHT,
    options: { hideWhenClickMask: true },
    assets: { atlas: [art.atlas] },
  },
  [
    picture('stage', 'inset', { at: at(315, 178), size: [534, 226] }, { tint: color.mint2 }, [houses]),
    chip('detail_num', '64', { at: at(512, 92), width: 126, labelName: 'detail_label' }),
    art.picture('detail_sign', 'candy', { at: at(468, 92), size: [52, 52] }),
    gifts,
    end,
    button('go_btn', '好的', { size: 'L', width: 360, at: at(315, HEIGHT - 96), labelName: 'go_label' }),
  ],
);
