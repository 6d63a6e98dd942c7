import type { ShopModel } from '#config/generated/models';
import { ResourceType } from '#framework/ResourceDefine';

/** What a goods gives, unless it is a thing for the board. */
export function resourceOf({ items }: ShopModel): ResourceType | undefined {
  const type = Number(items);
  return ResourceType[type] === undefined ? undefined : type;
}

/** Costs nothing, not even a video. */
export const isFree = ({ price, moneyType }: ShopModel): boolean => price <= 0 && moneyType !== ResourceType.Video;

export const isSame = (a: readonly ShopModel[] | undefined, b: readonly ShopModel[] | undefined): boolean =>
  a !== undefined && b !== undefined && a.length === b.length && a.every(({ id }, i) => id === b[i]?.id);
