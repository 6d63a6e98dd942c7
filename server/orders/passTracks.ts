import { isOwned, type Track, tracksOf } from '#pass/PassReward';
import { cupOf, isRecordOf, passes, soldAs } from '#pass/passes';
import { type PassCardData, UserPassCardSchema } from '#schema/pb';
import type { Account, Order } from '../accounts/Account';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';

/** What of a player counts here. */
interface Buyer extends Pick<Account, 'orders'> {
  readonly save: Pick<Account['save'], 'parts'>;
}

const passOf = (payId: string) => Object.values(passes).find((pass) => tracksOf(soldAs(pass, payId)).length > 0);
const opens = (payId: string): readonly Track[] =>
  Object.values(passes).flatMap((pass) => tracksOf(soldAs(pass, payId)));

/** The run or the cup for which a row of the store sells something now, as the player's save knows it. */
function runOf({ save }: Buyer, payId: string): PassCardData | undefined {
  const pass = passOf(payId);
  if (!pass) return undefined;
  const cupId = cupOf(pass, payId);
  const { passCardDatas } = readPart(save.parts, Part.Passes, UserPassCardSchema);
  return passCardDatas.findLast(
    (record) => isRecordOf(pass, record) && (cupId === undefined || record.cupId === cupId),
  );
}

/** A track that this row would open is the player's already, or it is paid and on its way to the same run or cup. */
export function ownsTrack(account: Buyer, payId: string): boolean {
  const pass = passOf(payId);
  if (!pass) return false;
  const [run, number, cupId] = [runOf(account, payId), runNumber(account, payId), cupOf(pass, payId)];
  const isComing = ({ pid, state, rewards }: Order) =>
    state === 'paid' &&
    passOf(pid) === pass &&
    cupOf(pass, pid) === cupId &&
    rewards.some(({ amount }) => amount === number);
  const paid = account.orders.filter(isComing).flatMap(({ pid }) => opens(pid));
  return opens(payId).some((track) => paid.includes(track) || (run !== undefined && isOwned(run, track)));
}

/** The number of that run: the order may arrive when another one has begun. */
export const runNumber = (account: Buyer, payId: string): number => Number(runOf(account, payId)?.activityId) || 1;
