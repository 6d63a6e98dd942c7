/*
 * Maps the type of a reward and the style in which it is shown to the name of a picture. A table
 * entry is either a plain name or a function that picks the name from the item ID or the amount,
 * and `frameOfReward` resolves both forms. It loads nothing and keeps no state, so a caller gets
 * only a name, or undefined if the table has none.
 */
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';

/** Where a reward is shown. The picture of a reward can depend on this. */
export type RewardFrameStyle = 'counter' | 'box' | 'image' | 'mail';
/**
 * A function may return undefined, which a caller of `frameOfReward` sees in the same way as a
 * missing entry.
 */
type Frame = string | ((reward: Pick<RewardItem, 'itemId' | 'amount'>) => string | undefined);

/**
 * Does not cover `mail`, so an entry made only with this helper has no picture in that style.
 * Spread it before other keys: a later key replaces the one from the spread, as `image` does for
 * the hotsale cards.
 */
const everywhere = (frame: Frame) => ({ counter: frame, box: frame, image: frame });

/** Selects a picture by the amount. Each step names the smallest amount for its picture. */
const byAmount =
  (...steps: readonly (readonly [least: number, frame: string])[]): Frame =>
  ({ amount }) =>
    steps.findLast(([least]) => amount >= least)?.[1] ?? steps[0]?.[1];

/**
 * An ID that is not listed gives `other`, or undefined without it. For example, hotsale card
 * 170001 is not listed for `mail` and gets `VIP` there.
 */
const ofCard = (frames: Readonly<Record<string, string>>, other?: string): Frame => {
  return ({ itemId }) => frames[itemId] ?? other;
};
const VIP = 'icon_vip';
const AD = 'icon_ad';

/** Names of pictures in the common atlas, by reward type and style. */
const FRAMES: Readonly<Record<number, Readonly<Partial<Record<RewardFrameStyle, Frame>>>>> = {
  [Kind.REWARD_TYPE_COIN]: { ...everywhere('icon_coins_6'), mail: 'coin' },
  [Kind.REWARD_TYPE_POWER]: {
    counter: 'icon_tili_5',
    box: 'award_tili',
    image: 'award_tili',
    mail: 'award_tili',
  },
  [Kind.REWARD_TYPE_DIAMOND]: {
    counter: 'icon_diamond_5',
    box: 'award_diamond',
    image: 'award_diamond',
    mail: 'award_diamond',
  },
  [Kind.REWARD_TYPE_CHEF_POWER]: { counter: 'chef_power', box: 'chef_power_box' },
  [Kind.REWARD_TYPE_STAR]: everywhere('res_0'),
  [Kind.REWARD_TYPE_HOTSALE_CARD]: {
    ...everywhere(ofCard({ 170001: VIP, 170002: VIP, 170003: VIP, 170004: VIP, 170005: AD, 170020: 'icon_week_1' })),
    image: ofCard({ 170001: VIP, 170002: 'icon_month', 170003: 'icon_month', 170004: 'icon_month', 170005: AD }),
    mail: ofCard({ 170002: 'icon_month', 170003: 'icon_month', 170004: 'icon_month', 170005: AD }, VIP),
  },
  [Kind.REWARD_TYPE_AD_COUPON]: { image: 'icon_mgg01', mail: 'icon_mgg01' },
  [Kind.REWARD_TYPE_EGG_COIN]: { image: byAmount([0, 'egg_gold'], [19, 'egg_gold06']), mail: 'egg_gold' },
  [Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE]: { image: 'puzzle_omnipotent' },
  [Kind.REWARD_TYPE_SCRATCH]: everywhere(byAmount([0, 'res_22'], [8, 'icon_disco_7'], [20, 'icon_disco_8'])),
  [Kind.REWARD_TYPE_HALLOWEEN]: everywhere(byAmount([0, 'icon_stick01'], [2, 'icon_stick02'], [10, 'icon_stick03'])),
  [Kind.REWARD_TYPE_ICE_DICE]: everywhere('res_25'),
  [Kind.REWARD_TYPE_LUCKY_DICE]: everywhere('res_26'),
  [Kind.REWARD_TYPE_RANDOM_SOURCE]: { box: 'reward_dice', image: 'reward_dice' },
  [Kind.REWARD_TYPE_PICKAXE]: everywhere('res_29'),
  [Kind.REWARD_TYPE_SHORT_VIDEO]: everywhere('icon_shortvideo'),
  [Kind.REWARD_TYPE_METEOR_PIECE]: { counter: 'res_31', box: 'res_31' },
  [Kind.REWARD_TYPE_ZODIAC_FREE_BOX]: everywhere('zodiac_free'),
  [Kind.REWARD_TYPE_GOLDEN_PIG]: everywhere('res_35'),
  [Kind.REWARD_TYPE_LOVER_REWARD_TICKET]: everywhere('res_lover_ticktet'),
  [Kind.REWARD_TYPE_TANG_YUAN]: everywhere('res_39'),
  [Kind.REWARD_TYPE_SHELL]: everywhere('res_40'),
  [Kind.REWARD_TYPE_BINGO_COIN]: everywhere('res_41'),
};

/** Name of a reward's picture in the common atlas, or undefined if it has none in this style. */
export function frameOfReward(style: RewardFrameStyle, type: Kind, itemId = '', amount = 0): string | undefined {
  // The table is partial, so an unknown type and a style without an entry both give undefined
  // instead of an error.
  const frame = FRAMES[type]?.[style];
  // For 19 scratch rewards, the step at 8 is the last one reached, which gives 'icon_disco_7'.
  // Because the last match wins, the steps in the table must ascend.
  return typeof frame === 'function' ? frame({ itemId, amount }) : frame;
}
