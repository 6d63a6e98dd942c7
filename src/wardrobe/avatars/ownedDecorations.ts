import { PlayerManager } from '#data/PlayerManager';
import { EnDecorateType as Kind } from '#schema/pb';

/** Fields of the save that store the player's choice. */
const SAVE_FIELDS = {
  [Kind.DECORATE_TYPE_AVATAR]: 'avatarId',
  [Kind.DECORATE_TYPE_AVATAR_BOX]: 'avatarBoxId',
  [Kind.DECORATE_TYPE_BUSINESS_CARD]: 'businessCardId',
} as const;

export type DecorationType = keyof typeof SAVE_FIELDS;

const save = () => PlayerManager.instance?.userData;

/** Ids of the avatars, frames or cards that the player has. Expired ones are left out. */
export const ownedIds = (type: DecorationType): readonly string[] => save()?.resData.ownedDecorateIds(type) ?? [];

/** True if the player has this avatar, frame or card. Always true for "", which means the default. */
export const isOwned = (type: DecorationType, id: string): boolean => id === '' || ownedIds(type).includes(id);

/** Id of the player's saved choice. "" if there is none, or if it has expired. */
export function getSavedId(type: DecorationType): string {
  const id = save()?.decorateInfo[SAVE_FIELDS[type]] ?? '';
  return isOwned(type, id) ? id : '';
}

export function setSavedId(type: DecorationType, id: string): void {
  const savedChoices = save()?.decorateInfo;
  if (savedChoices) savedChoices[SAVE_FIELDS[type]] = id;
}
