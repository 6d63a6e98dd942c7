import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcUserSaveData, type Operation, UserDataSchema } from '#schema/pb';
import type { Account, Grant, StoredSave } from '../accounts/Account';
import { hasArrived } from '../accounts/hasArrived';
import { Refusal } from '../Refusal';
import { checkSize, checkUpload } from './checkUpload';
import { readGains } from './readGains';
import { Part } from './SaveChange';
import { type SaveParts, splitSave } from './saveParts';

/**
 * Largest number of grants that no upload has confirmed yet. Limited, because each grant stores copies of the changed
 * parts.
 */
const MAX_GRANTS = 20;

export interface AppliedUpload {
  readonly account: Account;
  /** Gains that the game reports with this upload. They are written to the player's ledger file. */
  readonly gains: readonly Operation[];
}

/** Returns the account with the uploaded parts of the save. Throws a `Refusal` if the upload is not accepted. */
export function applyUpload(account: Account, upload: NcUserSaveData, now: number): AppliedUpload {
  checkUpload(account, upload, now);
  checkOrigin(account, upload);
  const uploadedParts = splitSave(upload.data ?? make(UserDataSchema));
  const settled = confirmGrants(account, upload);
  const parts = new Map(settled.save.parts);
  for (const number of upload.validData) parts.set(number, uploadedParts.get(number) ?? new Uint8Array());
  // Gains belong to the ledger, not to the save.
  parts.delete(Part.Gains);
  checkSize(parts);
  const times = { time: now, since: settled.save.time };
  const { version, nowSign: sign, device } = upload;
  const save = { ...settled.save, ...times, version, sign, device, parts };
  if (upload.forgetsAll) save.settled = version;
  const gains = readGains(account, upload, now);
  return { account: { ...settled, save, gainsLogged: account.gainsLogged + gains.length }, gains };
}

/**
 * Refuses an upload that lacks the last grant, if the stored save comes from another device.
 * Otherwise, the upload could undo what the player got or gave away on the other device. `chooseSave` in the game has
 * the same rule.
 */
function checkOrigin({ save }: Account, upload: NcUserSaveData): void {
  const isSame = !upload.device || !save.device || upload.device === save.device;
  if (isSame || lastKnownGrant(upload) >= lastGrantVersion(save)) return;
  throw new Refusal(
    EnErrorCode.CODE_INVALID_SYNC_STATE,
    'another device has uploaded a grant that this save does not contain',
  );
}

/** This upload contains all grants up to this version. */
const lastKnownGrant = ({ preVersion, data }: NcUserSaveData): number =>
  Math.max(preVersion ?? 0, data?.playerData?.grantVersion ?? 0);

/** Another device can upload only after it has loaded this version of the save or a newer one. */
export const lastGrantVersion = ({ grant, settled }: StoredSave): number => Math.max(grant?.version ?? 0, settled ?? 0);

/** Returns the account, changed so that other devices must load its current save before they can upload. */
export const withRequiredSave = (account: Account): Account => ({
  ...account,
  save: { ...account.save, settled: account.save.version },
});

/** Confirms the grants that the upload contains. Undoes the others, so that the player can claim them again. */
function confirmGrants(account: Account, upload: NcUserSaveData): Account {
  const { grant, ...save } = account.save;
  if (!grant) return account;
  const known = lastKnownGrant(upload);
  const grants = grantsOf(account);
  const arrived = grants.filter(({ version }) => version <= known);
  const lost = grants.filter(({ version }) => version > known);
  const parts = new Map([...save.parts, ...lost.flatMap(({ before }) => [...before])]);
  // Another device may have loaded the save with the undone grants. It must load the save again.
  const settled = lost.length ? upload.version : (arrived[0]?.version ?? save.settled);
  const claimed = [...account.claimed, ...arrived.flatMap(({ claim }) => claim ?? [])];
  return { ...account, claimed, save: { ...save, settled, parts } };
}

/** Version of the last upload. Grants since then have raised `save.version`, but not this version. */
export const lastUploadVersion = (account: Account): number =>
  (grantsOf(account).at(-1)?.version ?? account.save.version + 1) - 1;

/** Unconfirmed grants, from the newest to the oldest. */
function grantsOf({ save }: Account): Grant[] {
  const grants: Grant[] = [];
  for (let grant = save.grant; grant; grant = grant.earlier) grants.push(grant);
  return grants;
}

/** True if the reward was granted, even if no upload has confirmed it yet. */
export function isGranted(account: Account, claim: string): boolean {
  return hasArrived(account, claim) || grantsOf(account).some((grant) => grant.claim === claim);
}

/**
 * Returns the account with a changed save. Stores the old parts, so that the change can be undone.
 * `claim` is the key of a reward that can be claimed only once.
 */
export function withGrant(account: Account, changed: SaveParts, claim?: string): Account {
  if (grantsOf(account).length >= MAX_GRANTS)
    throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, `${MAX_GRANTS} grants are not confirmed by an upload yet`);
  const { save } = account;
  const before = new Map([...changed.keys()].map((number) => [number, save.parts.get(number) ?? new Uint8Array()]));
  const version = save.version + 1;
  const granted: StoredSave = {
    ...save,
    version,
    parts: new Map([...save.parts, ...changed]),
    grant: { version, claim, before, earlier: save.grant },
  };
  return { ...account, save: granted };
}
