import { PlayerManager } from '#data/PlayerManager';
import { EnDecorateType as Kind } from '#schema/pb';

/** Where the save keeps what the player wears of each kind. */
const SAVE_FIELDS = {
  [Kind.DECORATE_TYPE_AVATAR]: 'avatarId',
  [Kind.DECORATE_TYPE_AVATAR_BOX]: 'avatarBoxId',
  [Kind.DECORATE_TYPE_BUSINESS_CARD]: 'businessCardId',
} as const;

export type Wearable = keyof typeof SAVE_FIELDS;

const save = () => PlayerManager.instance?.userData;

/** What the player has of a kind now, in the order in which it came. */
export const ownedIds = (type: Wearable): readonly string[] => save()?.resData.ownedDecorateIds(type) ?? [];

/** Nothing is always at hand. */
export const isOwned = (type: Wearable, id: string): boolean => id === '' || ownedIds(type).includes(id);

/** What has run out is worn no longer. */
export function wornId(type: Wearable): string {
  const id = save()?.decorateInfo[SAVE_FIELDS[type]] ?? '';
  return isOwned(type, id) ? id : '';
}

export function wear(type: Wearable, id: string): void {
  const worn = save()?.decorateInfo;
  if (worn) worn[SAVE_FIELDS[type]] = id;
}
