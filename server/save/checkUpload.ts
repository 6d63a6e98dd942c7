import { EnErrorCode } from '#schema/apiMsg';
import { type NcUserSaveData, type UserData, UserDataSchema } from '#schema/pb';
import type { Account } from '../accounts/Account';
import { invalid, Refusal } from '../Refusal';
import type { SaveParts } from './saveParts';

const MAX_SAVE_BYTES = 256 * 1024;
/** Largest valid amount of a resource, an item or a score. */
export const MAX_AMOUNT = 10_000_000;
/** Returns the score, rounded down. 0 if it is impossible, such as a negative score. */
export const validScore = (score: number): number => (score > 0 && score <= MAX_AMOUNT ? Math.floor(score) : 0);
/** Number of versions that an upload may skip, because a device also counts versions while it is offline. */
const MAX_SKIPPED_VERSIONS = 1000;
/** Number of additional versions that an upload may skip for each second that has passed. */
const MAX_VERSIONS_PER_SECOND = 5;

const partNumbers = new Set(UserDataSchema.fields.map((field) => field.number));

/** Throws if the upload is older than the stored save, or invalid. */
export function checkUpload({ save, lastSeen, created }: Account, upload: NcUserSaveData, now: number): void {
  const { version, validData, data } = upload;
  if (version <= save.version) throw wrongVersion(version, `is not above the stored ${save.version}`);
  const stepsSince = (time: number) => MAX_SKIPPED_VERSIONS + MAX_VERSIONS_PER_SECOND * Math.max(0, now - time);
  const highest = Math.max(save.version + stepsSince(lastSeen), stepsSince(created));
  if (version > highest) throw wrongVersion(version, `is above ${highest}, the highest by now`);
  const unknown = validData.find((number) => !partNumbers.has(number));
  if (unknown !== undefined) throw invalid(`there is no part ${unknown} in a save`);
  for (const [name, amount] of amountsOf(data)) {
    if (!(amount >= 0 && amount <= MAX_AMOUNT)) throw invalid(`${amount} is no valid amount of ${name}`);
  }
}

export function checkSize(parts: SaveParts): void {
  const size = [...parts.values()].reduce((sum, bytes) => sum + bytes.length, 0);
  if (size > MAX_SAVE_BYTES) throw invalid(`the save is too large: ${size} bytes`);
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
