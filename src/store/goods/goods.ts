import { getVideoManager } from '#board/info/videos';
import type { ShopModel } from '#config/generated/models';
import { ResourceType } from '#framework/ResourceDefine';
import { resourceOf } from '#shell/rewards/CommonRewardItem';

/** What a goods gives, unless it is a thing for the board. */
export const givenResource = ({ items }: ShopModel): ResourceType | undefined => resourceOf(items);

/** Frames and cards of the profile name their kind, too; whatever else is no resource can be merged. */
export const isForBoard = (row: ShopModel): boolean => givenResource(row) === undefined && !row.items.includes('-');

/** Costs nothing, not even a video. */
export const isFree = ({ price, moneyType }: ShopModel): boolean => price <= 0 && moneyType !== ResourceType.Video;

/** Goods for a video are there only where somebody shows videos, or need not be watched. */
export const canBePaid = ({ moneyType }: ShopModel): boolean =>
  moneyType !== ResourceType.Video || (getVideoManager()?.getHasVideoAd() ?? false);

export const isSame = (a: readonly ShopModel[] | undefined, b: readonly ShopModel[] | undefined): boolean =>
  a !== undefined && b !== undefined && a.length === b.length && a.every(({ id }, i) => id === b[i]?.id);
