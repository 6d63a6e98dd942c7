import { registerChangeTaker, ZChangeType } from '#common/rewards/serverRewards';
import { PlayerManager } from '#data/PlayerManager';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { make } from '#schema/codec';
import { type ChangeItem, EnActivityType, ZodiacDataSchema } from '#schema/pb';

/** What the server has counted: bangers, or signs of one kind. */
export function replaceYearEvesData({ itemType, itemId, amount }: ChangeItem): void {
  const data = PlayerManager.instance?.userData.yearsEveData;
  if (!data) return;
  if (itemType === ZChangeType.BRANGER) {
    data.banger = amount;
    dispatch(EventName.UP_BRANGER);
  }
  if (itemType !== ZChangeType.ZODIAC) return;
  const zodiac = data.zodiacs.find(({ id }) => id === itemId);
  if (zodiac) zodiac.count = amount;
  else data.zodiacs.push(make(ZodiacDataSchema, { id: itemId, count: amount }));
  dispatch(EventName.UP_ZODIAC);
}

registerChangeTaker(EnActivityType.ACTIVITY_TYPE_YEAR_EVE, replaceYearEvesData);
