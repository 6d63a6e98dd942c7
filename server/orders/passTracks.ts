import { isOwned, type Track, tracksOf } from '#pass/PassReward';
import { cupOf, isRecordOf, passes, soldAs } from '#pass/passes';
import { type PassCardData, UserPassCardSchema } from '#schema/pb';
import type { Account, Order } from '../accounts/Account';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** The fields of an account that are needed to check its passes. */
interface Buyer extends Pick<Account, 'orders'> {
  readonly save: Pick<Account['save'], 'parts'>;
}

const passOf = (payId: string) => Object.values(passes).find((pass) => tracksOf(soldAs(pass, payId)).length > 0);
const tracksOpenedBy = (payId: string): readonly Track[] =>
  Object.values(passes).flatMap((pass) => tracksOf(soldAs(pass, payId)));

/** Finds the pass record for the goods `payId`: that of the latest event run, or of the cup that the goods name. */
function runOf({ save }: Buyer, payId: string): PassCardData | undefined {
  const pass = passOf(payId);
  if (!pass) return undefined;
  const cupId = cupOf(pass, payId);
  const { passCardDatas } = readPart(save.parts, Part.Passes, UserPassCardSchema);
  return passCardDatas.findLast(
    (record) => isRecordOf(pass, record) && (cupId === undefined || record.cupId === cupId),
  );
}

/** True if the player has a track that the goods `payId` open, or has paid for it in the same event run or cup. */
export function ownsTrack(account: Buyer, payId: string): boolean {
  const pass = passOf(payId);
  if (!pass) return false;
  const [run, number, cupId] = [runOf(account, payId), runNumber(account, payId), cupOf(pass, payId)];
  const isComing = ({ pid, state, rewards }: Order) =>
    state === 'paid' &&
    passOf(pid) === pass &&
    cupOf(pass, pid) === cupId &&
    rewards.some(({ amount }) => amount === number);
  const paid = account.orders.filter(isComing).flatMap(({ pid }) => tracksOpenedBy(pid));
  return tracksOpenedBy(payId).some((track) => paid.includes(track) || (run !== undefined && isOwned(run, track)));
}

/**
 * Number of the event run for which the store sells the goods `payId`. The order stores it, because the next event run
 * may start before the delivery. 1 if there is none.
 */
export const runNumber = (account: Buyer, payId: string): number => Number(runOf(account, payId)?.activityId) || 1;
