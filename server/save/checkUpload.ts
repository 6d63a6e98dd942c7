import { EnErrorCode } from '#schema/apiMsg';
import { type NcUserSaveData, type UserData, UserDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { invalid, Refusal } from '../Refusal';
import type { SaveParts } from './saveParts';

/** The save of somebody who has done everything takes an eighth of it. */
const MAX_BYTES = 256 * 1024;
/** No play brings as many of anything. */
export const MOST = 10_000_000;
/** A score that no play brings would upset the order of everybody. */
export const soundScore = (score: number): number => (score > 0 && score <= MOST ? Math.floor(score) : 0);
/**
 * Versions by which a save may run ahead in a row, and in each second since the last upload. A device that comes out of a
 * long tunnel has taken its steps while others uploaded: nobody takes more in all the time that he has played.
 */
const AHEAD = 1000;
const AHEAD_EACH_SECOND = 5;

const partNumbers = new Set(UserDataSchema.fields.map((field) => field.number));

/** Refuses an upload that no game can have sent, so that a save changed by hand harms neither its owner nor others. */
export function checkUpload({ save, lastSeen, created }: Account, upload: NcUserSaveData, now: number): void {
  const { version, validData, data } = upload;
  if (version < save.version) throw wrongVersion(version, `is below the stored ${save.version}`);
  const stepsSince = (time: number) => AHEAD + AHEAD_EACH_SECOND * Math.max(0, now - time);
  const highest = Math.max(save.version + stepsSince(lastSeen), stepsSince(created));
  if (version > highest) throw wrongVersion(version, `is above ${highest}, the highest by now`);
  const unknown = validData.find((number) => !partNumbers.has(number));
  if (unknown !== undefined) throw invalid(`there is no part ${unknown} in a save`);
  for (const [name, amount] of amountsOf(data)) {
    if (!(amount >= 0 && amount <= MOST)) throw invalid(`nobody can have ${amount} of ${name}`);
  }
}

export function checkSize(parts: SaveParts): void {
  const size = [...parts.values()].reduce((sum, bytes) => sum + bytes.length, 0);
  if (size > MAX_BYTES) throw invalid(`a save of ${size} bytes`);
}

function amountsOf(data: UserData | undefined): [string, number][] {
  const resources = data?.resourceData?.resMap ?? [];
  const items = data?.propertyData?.unclaimedDatas ?? [];
  return [
    ...resources.map(({ type, value = 0 }): [string, number] => [`resource ${type}`, value]),
    ...items.map(({ itemId, count = 0 }): [string, number] => [`item ${itemId}`, count]),
  ];
}

const wrongVersion = (version: number, reason: string): Refusal =>
  new Refusal(EnErrorCode.CODE_INVALID_USER_DATA_VERSION, `save version ${version} ${reason}`);
