import { ResourceType } from '#framework/ResourceDefine';
import { EnRewardType } from '#schema/pb';

/** Not each other's opposite: some kinds are taken as resources and never fly as one. */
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

const NEVER_BACK: readonly EnRewardType[] = [
  EnRewardType.REWARD_TYPE_SCRATCH,
  EnRewardType.REWARD_TYPE_HALLOWEEN,
  EnRewardType.REWARD_TYPE_FORTUNATE_CAT,
  EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET,
];

const RESOURCE_OF_REWARD: ReadonlyMap<EnRewardType, ResourceType> = new Map(
  [...REWARD_OF_RESOURCE].flatMap(([resource, reward]) =>
    NEVER_BACK.includes(reward) ? [] : [[reward, resource] as const],
  ),
);

export const resTypeToRewardType = (type: ResourceType): EnRewardType | undefined => REWARD_OF_RESOURCE.get(type);

/** Null says that the reward is no resource. */
export const rewardTypeToResType = (type: EnRewardType): ResourceType | null => RESOURCE_OF_REWARD.get(type) ?? null;

/** Rewards of these are taken as amounts of a resource. */
const TAKEN: readonly ResourceType[] = [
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

const TAKEN_AS: ReadonlyMap<number, ResourceType> = new Map([
  ...TAKEN.map((type) => [REWARD_OF_RESOURCE.get(type) ?? -1, type] as const),
  [EnRewardType.REWARD_TYPE_CUP_STAR, ResourceType.CupStar],
]);

/** The resource as which the save takes a reward, if it is one. */
export const resourceOfReward = (type: number): ResourceType | undefined => TAKEN_AS.get(type);
