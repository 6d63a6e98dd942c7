import { OPERATION_LOG_PART } from '#data/models/saveParts';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcUserSaveData, type Operation, UserDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { withDeletion } from '../accounts/deletion';
import { Refusal } from '../Refusal';
import { checkSize, checkUpload } from './checkUpload';
import { digestOf, digestOfServed } from './digestOf';
import { readGains } from './readGains';
import { readPart } from './readPart';
import { type SaveParts, splitSave } from './saveParts';
import { servedSave } from './servedSave';

/** Rewards that the player can earn again after a reset of the progress. */
const REPEATABLE_CLAIM = /^(?:album|commission):/;

export interface AppliedUpload {
  readonly account: Account;
  /** Gains that the game reports with this upload. They are written to the player's ledger file. */
  readonly gains: readonly Operation[];
}

/** Returns the account with the uploaded parts of the save. Throws a `Refusal` if the upload is not accepted. */
export function applyUpload(account: Account, upload: NcUserSaveData, now: number): AppliedUpload {
  checkBase(account, upload);
  checkUpload(account, upload, now);
  const uploadedParts = splitSave(upload.data ?? make(UserDataSchema));
  const parts = new Map(account.save.parts);
  for (const number of upload.validData) parts.set(number, uploadedParts.get(number) ?? new Uint8Array());
  // Gains belong to the ledger, not to the save.
  parts.delete(OPERATION_LOG_PART);
  checkSize(parts);
  const { version, nowSign: sign } = upload;
  if (sign !== digestOf(parts))
    throw new Refusal(EnErrorCode.CODE_DATA_VERIFY_FAIL, `the save ${version} has another digest than the game says`);
  const save = { version, sign, parts, time: now, since: account.save.time };
  const gains = readGains(account, upload, now);
  // Only a reset lowers the level.
  const isReset = levelIn(parts) < levelIn(account.save.parts);
  const claimed = isReset ? account.claimed.filter((claim) => !REPEATABLE_CLAIM.test(claim)) : account.claimed;
  const updated = { ...account, claimed, save, gainsLogged: account.gainsLogged + gains.length };
  return { account: withDeletion(account, updated, now), gains };
}

const levelIn = (parts: SaveParts): number => readPart(parts, 'playerData').level ?? 0;

/**
 * Refuses an upload that is not based on the stored save. Otherwise it could remove what the server has granted, or
 * restore what the player has spent on another device.
 */
function checkBase(account: Account, { preSign, preVersion }: NcUserSaveData): void {
  const { sign, version } = account.save;
  if (preVersion !== undefined && preVersion < version)
    throw new Refusal(EnErrorCode.CODE_INVALID_USER_DATA_VERSION, `version ${version} came after ${preVersion}`);
  const isKnown = (sign && preSign === sign) || preSign === digestOfServed(servedSave(account).data);
  if (!isKnown)
    throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, `the game does not know the stored save ${version}`);
}
