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

/** Each keeps the parts as they were before. */
const MOST_GRANTS = 20;

export interface Upload {
  readonly account: Account;
  /** What the player gained since the last accepted upload. */
  readonly gains: readonly Operation[];
}

/** Takes the named parts of an uploaded save as they are; anything unsound is refused as a whole. */
export function applyUpload(account: Account, upload: NcUserSaveData, now: number): Upload {
  checkUpload(account, upload, now);
  checkOrigin(account, upload);
  const sent = splitSave(upload.data ?? make(UserDataSchema));
  const settled = settleGrant(account, upload);
  const parts = new Map(settled.save.parts);
  for (const number of upload.validData) parts.set(number, sent.get(number) ?? new Uint8Array());
  // A log that came back to the player would be sent, and booked, again.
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
 * A device that has missed what the player had on another one would take it away, or bring back what he gave from there.
 * It has to begin with the save that is here: `chooseSave` of the game decides by the same rule.
 */
function checkOrigin({ save }: Account, upload: NcUserSaveData): void {
  const isSame = !upload.device || !save.device || upload.device === save.device;
  if (isSame || knownTo(upload) >= lastGiven(save)) return;
  throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, 'another device has gone on, and the player had things there');
}

/** The last grant that this save knows. */
const knownTo = ({ preVersion, data }: NcUserSaveData): number =>
  Math.max(preVersion ?? 0, data?.playerData?.grantVersion ?? 0);

/** The version with which the player last had or gave away something for good, or with which it was taken back. */
export const lastGiven = ({ grant, settled }: StoredSave): number => Math.max(grant?.version ?? 0, settled ?? 0);

/** What the game has taken by itself cannot be had again from now on. */
export const withSettled = (account: Account): Account => ({
  ...account,
  save: { ...account.save, settled: account.save.version },
});

/**
 * The answer to the last grant may have been lost. A save that knows the grant keeps it, and the claim is closed; one
 * that does not is taken as if it had never been made, and the player can claim again.
 */
function settleGrant(account: Account, upload: NcUserSaveData): Account {
  const { grant, ...save } = account.save;
  if (!grant) return account;
  const known = knownTo(upload);
  const grants = grantsOf(account);
  const arrived = grants.filter(({ version }) => version <= known);
  const lost = grants.filter(({ version }) => version > known);
  const parts = new Map([...save.parts, ...lost.flatMap(({ before }) => [...before])]);
  // Another device may have seen what is taken back here.
  const settled = lost.length ? upload.version : (arrived[0]?.version ?? save.settled);
  const claimed = [...account.claimed, ...arrived.flatMap(({ claim }) => claim ?? [])];
  return { ...account, claimed, save: { ...save, settled, parts } };
}

/** The version of the upload that all grants since go on from. */
export const playedVersion = (account: Account): number =>
  (grantsOf(account).at(-1)?.version ?? account.save.version + 1) - 1;

/** Those that the player has not confirmed yet, the latest first. */
function grantsOf({ save }: Account): Grant[] {
  const grants: Grant[] = [];
  for (let grant = save.grant; grant; grant = grant.earlier) grants.push(grant);
  return grants;
}

/** What can be had only once was had, or is on its way to the player. */
export function isPaid(account: Account, claim: string): boolean {
  return hasArrived(account, claim) || grantsOf(account).some((grant) => grant.claim === claim);
}

/**
 * The save after a change by the server, which keeps what it needs to take the change back. `claim` names what can be
 * had only once.
 */
export function withGrant(account: Account, changed: SaveParts, claim?: string): Account {
  if (grantsOf(account).length >= MOST_GRANTS)
    throw new Refusal(EnErrorCode.CODE_INVALID_SYNC_STATE, `${MOST_GRANTS} grants wait for a save that knows them`);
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
