/*
 * Converts between resources and reward types through maps that are built once, when the module
 * loads. The only table written by hand runs from resource to reward type, and both reverse maps
 * draw on it. The two reverse lookups answer different questions: whether a reward is shown as a
 * resource, and whether granting it simply raises a resource. A type can pass one and fail the
 * other: REWARD_TYPE_SCRATCH yields null from `rewardTypeToResType`, but ScratchCoin from
 * `resourceOfReward`.
 */
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EnRewardType } from '#schema/pb';

/** Reward types by resource. `RESOURCE_OF_REWARD` is the opposite direction, without some types. */
const REWARD_OF_RESOURCE: ReadonlyMap<ResourceType, EnRewardType> = new Map([
  [ResourceType.Coin, EnRewardType.REWARD_TYPE_COIN],
  [ResourceType.Star, EnRewardType.REWARD_TYPE_STAR],
  [ResourceType.Diamond, EnRewardType.REWARD_TYPE_DIAMOND],
  [ResourceType.Power, EnRewardType.REWARD_TYPE_POWER],
  [ResourceType.Video, EnRewardType.REWARD_TYPE_AD_COUPON],
  [ResourceType.OmnipotentPuzzle, EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE],
  [ResourceType.ScratchCoin, EnRewardType.REWARD_TYPE_SCRATCH],
  [ResourceType.Hammer, EnRewardType.REWARD_TYPE_HALLOWEEN],
  [ResourceType.IceDice, EnRewardType.REWARD_TYPE_ICE_DICE],
  [ResourceType.LuckyDice, EnRewardType.REWARD_TYPE_LUCKY_DICE],
  [ResourceType.RandomSource, EnRewardType.REWARD_TYPE_RANDOM_SOURCE],
  [ResourceType.ShortVideo, EnRewardType.REWARD_TYPE_SHORT_VIDEO],
  [ResourceType.Pickaxe, EnRewardType.REWARD_TYPE_PICKAXE],
  [ResourceType.ChefPower, EnRewardType.REWARD_TYPE_CHEF_POWER],
  [ResourceType.MeteorPiece, EnRewardType.REWARD_TYPE_METEOR_PIECE],
  [ResourceType.FortunateCat, EnRewardType.REWARD_TYPE_FORTUNATE_CAT],
  [ResourceType.LoverRewardTicket, EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET],
  [ResourceType.GoldenPig, EnRewardType.REWARD_TYPE_GOLDEN_PIG],
  [ResourceType.TangYuan, EnRewardType.REWARD_TYPE_TANG_YUAN],
  [ResourceType.Shell, EnRewardType.REWARD_TYPE_SHELL],
  [ResourceType.BingoCoin, EnRewardType.REWARD_TYPE_BINGO_COIN],
]);

/**
 * Being listed here affects only the way back from reward to resource. `playGetRewardAnimation`
 * therefore does nothing for these types.
 */
const NOT_SHOWN_AS_RESOURCE: readonly EnRewardType[] = [
  EnRewardType.REWARD_TYPE_SCRATCH,
  EnRewardType.REWARD_TYPE_HALLOWEEN,
  EnRewardType.REWARD_TYPE_FORTUNATE_CAT,
  EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET,
];

/**
 * An empty array drops a pair. A kept pair needs the extra brackets, because flatMap removes one
 * level of nesting.
 */
const RESOURCE_OF_REWARD: ReadonlyMap<EnRewardType, ResourceType> = new Map(
  [...REWARD_OF_RESOURCE].flatMap(([resource, reward]) =>
    NOT_SHOWN_AS_RESOURCE.includes(reward) ? [] : [[reward, resource] as const],
  ),
);

export const resTypeToRewardType = (type: ResourceType): EnRewardType | undefined => REWARD_OF_RESOURCE.get(type);

/** Returns the resource type of a reward, or null if the reward is not shown as a resource. */
export const rewardTypeToResType = (type: EnRewardType): ResourceType | null => RESOURCE_OF_REWARD.get(type) ?? null;

/**
 * OmnipotentPuzzle and FortunateCat must stay out of this list: `takeReward` asks for a resource
 * first, and would then never reach their handlers.
 */
const GRANTED_RESOURCES: readonly ResourceType[] = [
  ResourceType.Coin,
  ResourceType.Power,
  ResourceType.Diamond,
  ResourceType.Video,
  ResourceType.Star,
  ResourceType.ScratchCoin,
  ResourceType.Hammer,
  ResourceType.IceDice,
  ResourceType.LuckyDice,
  ResourceType.ChefPower,
  ResourceType.Pickaxe,
  ResourceType.MeteorPiece,
  ResourceType.GoldenPig,
  ResourceType.TangYuan,
  ResourceType.Shell,
  ResourceType.BingoCoin,
];

/**
 * CupStar is added by hand because it has no row in `REWARD_OF_RESOURCE`. Each listed resource
 * needs such a row, otherwise it lands under -1 and its reward is not found.
 */
const RESOURCE_BY_GRANTED_REWARD: ReadonlyMap<number, ResourceType> = new Map([
  ...GRANTED_RESOURCES.map((type) => [REWARD_OF_RESOURCE.get(type) ?? -1, type] as const),
  [EnRewardType.REWARD_TYPE_CUP_STAR, ResourceType.CupStar],
]);

/**
 * Returns the resource that a reward increases directly. undefined for other rewards, and for those with a
 * `RewardHandler`.
 */
export const resourceOfReward = (type: number): ResourceType | undefined => RESOURCE_BY_GRANTED_REWARD.get(type);
