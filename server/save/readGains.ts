import { OPERATION_LOG_PART } from '#data/models/saveParts';
import { decode } from '#schema/codec';
import { type NcUserSaveData, type Operation, UserOperationSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { invalid } from '../Refusal';
import { MAX_AMOUNT } from './checkUpload';

/** In total, an account may report this many gains, plus `MAX_GAINS_PER_SECOND` for each second since its creation. */
const MAX_GAINS_AT_ONCE = 5000;
const MAX_GAINS_PER_SECOND = 1;

/** Returns the gains that the game reports for the ledger. Throws if there are too many or if one is invalid. */
export function readGains(account: Account, upload: NcUserSaveData, now: number): readonly Operation[] {
  const log = upload.validData.includes(OPERATION_LOG_PART) ? upload.data?.operationData?.data : undefined;
  if (!log) return [];
  const gains = read(log);
  const most = MAX_GAINS_AT_ONCE + MAX_GAINS_PER_SECOND * (now - account.created) - account.gainsLogged;
  if (gains.length > most) throw invalid(`${gains.length} gains, where ${most} are possible`);
  if (!gains.every(isValid)) throw invalid('the log of gains contains an invalid entry');
  return gains;
}

function read(log: Uint8Array): readonly Operation[] {
  try {
    return decode(UserOperationSchema, log).oprs;
  } catch {
    throw invalid('the log of gains cannot be read');
  }
}

const isValid = ({ id = '', change = 0 }: Operation): boolean =>
  /^[\w-]{1,40}$/.test(id) && Math.abs(change) <= MAX_AMOUNT;
