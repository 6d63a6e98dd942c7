/*
 * Writes firecracker and sign counts from the server into the player's save, and reads the same
 * counts from a given save. The registration at the end hands both functions to the shared reward
 * code under this event's type. Each write is followed by a dispatched event, so listeners find
 * the new count already stored.
 */
import { registerEventResource } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import { make } from '#schema/codec';
import { type ChangeItem, EnActivityType, type UserData, ZodiacDataSchema } from '#schema/pb';

/** Value of `itemType` in a change from the server: firecrackers or zodiac signs. */
export enum ZChangeType {
  NONE = 0,
  BRANGER = 1,
  ZODIAC = 2,
}

/** Sets the number of firecrackers, or of one zodiac sign, to `amount`. */
export function replaceYearEvesData({ itemType, itemId, amount }: ChangeItem): void {
  const data = PlayerManager.instance?.userData.yearsEveData;
  if (!data) return;
  if (itemType === ZChangeType.BRANGER) {
    data.banger = amount;
    dispatch(EventName.UP_BRANGER);
  }
  if (itemType !== ZChangeType.ZODIAC) return;
  // A sign without an entry gets one here; otherwise the count is replaced, not increased: 2 with
  // an amount of 5 becomes 5.
  const zodiac = data.zodiacs.find(({ id }) => id === itemId);
  if (zodiac) zodiac.count = amount;
  else data.zodiacs.push(make(ZodiacDataSchema, { id: itemId, count: amount }));
  dispatch(EventName.UP_ZODIAC);
}

/**
 * Reads the save that is passed in, not the current player's. A missing entry counts as 0.
 */
function heldIn({ yearsEveData }: UserData, { itemType, itemId }: ChangeItem): number {
  if (itemType === ZChangeType.BRANGER) return yearsEveData?.banger ?? 0;
  return yearsEveData?.zodiacs.find(({ id }) => id === itemId)?.count ?? 0;
}

registerEventResource(EnActivityType.ACTIVITY_TYPE_YEAR_EVE, { applyChange: replaceYearEvesData, amountIn: heldIn });
