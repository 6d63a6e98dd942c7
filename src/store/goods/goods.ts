import type { ShopModel } from '#config/generated/models';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import { resourceOf } from '#shell/rewards/CommonRewardItem';

/** The resource that the goods give, or undefined if they are an item or a decoration of the profile. */
export const givenResource = ({ items }: ShopModel): ResourceType | undefined => resourceOf(items);

/** True if the goods are an item for the board. Ids of profile decorations contain "-". */
export const isForBoard = (row: ShopModel): boolean => givenResource(row) === undefined && !row.items.includes('-');

/** True if the goods cost neither money, resources nor a video. */
export const isFree = ({ price, moneyType }: ShopModel): boolean => price <= 0 && moneyType !== ResourceType.Video;

/** False if the goods cost a video and this device has no videos. */
export const canBePaid = ({ moneyType }: ShopModel): boolean =>
  moneyType !== ResourceType.Video || (getVideoManager()?.getHasVideoAd() ?? false);

export const hasSameGoods = (a: readonly ShopModel[] | undefined, b: readonly ShopModel[] | undefined): boolean =>
  a !== undefined && b !== undefined && a.length === b.length && a.every(({ id }, i) => id === b[i]?.id);
