import { isOwned, type Track, tracksOf } from '#pass/PassReward';
import { isRecordOf, passes, soldAs } from '#pass/passes';
import { type PassCardData, UserPassCardSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

const passOf = (payId: string) => Object.values(passes).find((pass) => tracksOf(soldAs(pass, payId)).length > 0);
const opens = (payId: string): readonly Track[] =>
  Object.values(passes).flatMap((pass) => tracksOf(soldAs(pass, payId)));

/** The newest run of the pass to which a row of the store belongs, as the player's save knows it. */
function runOf({ save }: Account, payId: string): PassCardData | undefined {
  const pass = passOf(payId);
  if (!pass) return undefined;
  const { passCardDatas } = readPart(save.parts, Part.Passes, UserPassCardSchema);
  return passCardDatas.findLast((record) => isRecordOf(pass, record));
}

/** A track that this row would open is the player's already, or it is paid and on its way. */
export function ownsTrack(account: Account, payId: string): boolean {
  const pass = passOf(payId);
  const run = runOf(account, payId);
  const coming = account.orders.filter(({ pid, state }) => state === 'paid' && passOf(pid) === pass);
  const paid = coming.flatMap(({ pid }) => opens(pid));
  return opens(payId).some((track) => paid.includes(track) || (run !== undefined && isOwned(run, track)));
}

/** The number of that run: the order may arrive when another one has begun. */
export const runNumber = (account: Account, payId: string): number => Number(runOf(account, payId)?.activityId) || 1;
