import { decode } from '#schema/codec';
import { type NcUserSaveData, type Operation, UserOperationSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { invalid } from '../Refusal';
import { MOST } from './checkUpload';
import { Part } from './SaveChange';

/** So many gains a game may log in a row, and in each second of the account's life. */
const AT_ONCE = 5000;
const EACH_SECOND = 1;

/** What the player gained since the last accepted upload. Each becomes a line of the ledger, so none is taken unseen. */
export function readGains(account: Account, upload: NcUserSaveData, now: number): readonly Operation[] {
  const log = upload.validData.includes(Part.Gains) ? upload.data?.operationData?.data : undefined;
  if (!log) return [];
  const gains = read(log);
  const most = AT_ONCE + EACH_SECOND * (now - account.created) - account.gainsLogged;
  if (gains.length > most) throw invalid(`${gains.length} gains, where ${most} are possible`);
  if (!gains.every(isSound)) throw invalid('the log of gains holds what no game writes');
  return gains;
}

function read(log: Uint8Array): readonly Operation[] {
  try {
    return decode(UserOperationSchema, log).oprs;
  } catch {
    throw invalid('the log of gains cannot be read');
  }
}

const isSound = ({ id = '', change = 0 }: Operation): boolean => /^[\w-]{1,40}$/.test(id) && Math.abs(change) <= MOST;
