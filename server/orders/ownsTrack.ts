import { isOwned, tracksOf } from '#pass/PassReward';
import { passes, soldAs } from '#pass/passes';
import { decode } from '#schema/codec';
import { UserPassCardSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';

const PASSES = 12;

/** A row of the store opens tracks of a pass, and the player has one of them already in its newest run. */
export function ownsTrack({ save }: Account, payId: string): boolean {
  const pass = Object.values(passes).find((each) => tracksOf(soldAs(each, payId)).length > 0);
  const bytes = save.parts.get(PASSES);
  if (!pass || !bytes) return false;
  const record = decode(UserPassCardSchema, bytes).passCardDatas.findLast(
    ({ activityType }) => activityType === pass.event,
  );
  return record !== undefined && tracksOf(soldAs(pass, payId)).some((track) => isOwned(record, track));
}
