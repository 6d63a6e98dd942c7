import { isOwned, type Track, tracksOf } from '#pass/PassReward';
import { cupOf, isRecordOf, passes, trackOfPurchase } from '#pass/passes';
import type { PassCardData } from '#schema/pb';
import type { Account, Order } from '../accounts/Account';
import { notesIn, readPart } from '../save/readPart';

/** The fields of an account that are needed to check its passes. */
interface Buyer extends Pick<Account, 'orders'> {
  readonly save: Pick<Account['save'], 'parts'>;
}

const passOf = (payId: string) =>
  Object.values(passes).find((pass) => tracksOf(trackOfPurchase(pass, payId)).length > 0);
const tracksOpenedBy = (payId: string): readonly Track[] =>
  Object.values(passes).flatMap((pass) => tracksOf(trackOfPurchase(pass, payId)));

/**
 * Finds the record of the pass to which the goods `payId` belong. If the goods are for a cup, returns the record of
 * this cup, else the record of the latest event run.
 */
function runOf({ save }: Buyer, payId: string): PassCardData | undefined {
  const pass = passOf(payId);
  if (!pass) return undefined;
  const cupId = cupOf(pass, payId);
  const { passCardDatas } = readPart(save.parts, 'passCardData');
  const notes = notesIn(save.parts);
  return passCardDatas.findLast(
    (record) => isRecordOf(pass, record, notes) && (cupId === undefined || record.cupId === cupId),
  );
}

/**
 * True if at least one of the tracks that the goods `payId` open is already open or paid. Tracks of other event runs
 * and cups do not count.
 */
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
 * Number of the event run to which the goods `payId` belong. 1 if there is none.
 * The number is stored in the purchase order, because the next event run may start before the delivery.
 */
export const runNumber = (account: Buyer, payId: string): number => Number(runOf(account, payId)?.activityId) || 1;
