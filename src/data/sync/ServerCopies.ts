import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { base64Decode } from '@bufbuild/protobuf/wire';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { decodeParts, encodeParts, type PartBytes, sameParts, textOfParts } from '../models/saveBytes';
import { PLAYER_PART, partsOf } from '../models/saveParts';
import { changedParts } from './withServerChanges';

/** A save that this device has uploaded, or received from the server. */
export interface ServerCopy {
  /** Version of the latest server save that this device knew when the copy was made. */
  readonly version: number;
  /** The save on this device contains everything of this copy since it has this version. */
  readonly since: number;
  readonly parts: PartBytes;
  /** True if the game has computed the copy from the amounts in a response, so that it may differ from the server save. */
  readonly isComputed?: boolean;
}

/** Storage for the copies. `write` returns false if the storage is full. */
interface CopyStorage {
  read(slot: number): string;
  write(slot: number, text: string): boolean;
}

/** There are three copies, because it is unknown after uploads without a response which of them the server has. */
export const COPY_SLOTS: readonly number[] = [0, 1, 2];
/** Text of a copy that could not be stored. */
const MISSING = '-';

interface StoredCopy extends ServerCopy {
  readonly slot: number;
}

/**
 * Remembers which saves the server may have, also after a restart of the game. So the game can tell what the server has
 * changed in a save, and can add these changes to its own progress.
 */
export class ServerCopies {
  /** From the newest to the oldest. */
  private copies: readonly StoredCopy[] = [];
  /** The latest login time in a copy. Another device may have uploaded that save. */
  private lastUploadTime = 0;

  constructor(private readonly storage: CopyStorage) {}

  /** Loads the copies that a local save with this version contains, and deletes the others. */
  load(localVersion: number): void {
    const stored = this.readAll();
    // A full storage can refuse the local save, but accept a smaller copy. The local save later reaches the version of
    // that copy with other contents.
    for (const { since, slot } of stored) if (since > localVersion) this.storage.write(slot, '');
    this.copies = stored.filter(({ since }) => since <= localVersion).sort((a, b) => b.since - a.since);
    this.lastUploadTime = Math.max(0, ...stored.map(({ parts }) => playerDataIn(parts).lastLoginTs ?? 0));
  }

  get newest(): ServerCopy | undefined {
    return this.copies[0];
  }

  /** True if a server save with this version is newer than the latest that this device knows. */
  isNews(version: number): boolean {
    return version > (this.newest?.version ?? -1);
  }

  /** Adds a copy, or makes it the newest one if it is known. `text` is the result of `textOfParts`. */
  add(copy: ServerCopy, text = textOfParts(copy.parts)): void {
    const known = this.copies.find(({ parts }) => sameParts(parts, copy.parts));
    const others = this.copies.filter((each) => each !== known).slice(0, COPY_SLOTS.length - 1);
    const slot = known?.slot ?? COPY_SLOTS.find((free) => others.every((each) => each.slot !== free)) ?? 0;
    const since = known?.since ?? copy.since;
    this.copies = [{ ...copy, since, slot }, ...others];
    this.lastUploadTime = Math.max(this.lastUploadTime, playerDataIn(copy.parts).lastLoginTs ?? 0);
    const { version, isComputed = false } = copy;
    this.store(slot, [version, since, Number(isComputed), text].join(':'));
  }

  private store(slot: number, text: string): void {
    if (!this.storage.write(slot, text)) for (const each of COPY_SLOTS) this.storage.write(each, MISSING);
  }

  /** Returns the save that the server has changed. undefined if another device has uploaded it. */
  baseOf(served: PartBytes, servedVersion: number): PartBytes | undefined {
    const upload = uploadIdOf(served);
    // The server may have lost its last changes of this upload, so that a newer copy contains more.
    const base = this.copies.find(({ parts, version }) => version <= servedVersion && uploadIdOf(parts) === upload);
    return base?.isComputed && servedVersion === base.version ? withAmountsOf(base.parts, served) : base?.parts;
  }

  /** Returns the parts of a new upload, with a login time that identifies it. The server does not change this time. */
  markUpload(parts: PartBytes): PartBytes {
    const playerData = playerDataIn(parts);
    playerData.lastLoginTs = Math.max(TickManager.timestamp, this.lastUploadTime + 1);
    return new Map([...parts, [PLAYER_PART, toBinary(pb.UserPlayerDataSchema, playerData)]]);
  }

  /**
   * Returns nothing, and deletes all copies, if one is missing or damaged. Otherwise, an upload of this device could look
   * like that of another device.
   */
  private readAll(): readonly StoredCopy[] {
    try {
      return COPY_SLOTS.flatMap((slot) => this.read(slot) ?? []);
    } catch (error) {
      Logger.warn('The copies of the server save are incomplete, and are ignored.', error);
      // Otherwise, the next start would mix the others with newer copies.
      for (const slot of COPY_SLOTS) this.storage.write(slot, '');
      return [];
    }
  }

  private read(slot: number): StoredCopy | undefined {
    const stored = this.storage.read(slot);
    if (!stored) return undefined;
    if (stored === MISSING) throw new Error('The storage was full.');
    const [version, since, isComputed, text = ''] = stored.split(':');
    const parts = encodeParts(partsOf(fromBinary(pb.UserDataSchema, base64Decode(text))));
    return { version: Number(version), since: Number(since), isComputed: isComputed === '1', parts, slot };
  }
}

/** True if the server save `served` is this upload, and the server has changed it since. */
export const isChangedUpload = (upload: PartBytes, served: PartBytes): boolean =>
  uploadIdOf(upload) === uploadIdOf(served) &&
  // The player's data does not count, because its version differs after each change of the save.
  changedParts(upload, served).some((no) => no !== PLAYER_PART);

/**
 * Returns `served` with the resources and received items of a computed copy. Only they are exact in such a copy, and the
 * server can add gifts to them without a new version.
 */
function withAmountsOf(copy: PartBytes, served: PartBytes): PartBytes {
  const [known, save] = [decodeParts(copy), decodeParts(served)];
  if (save.resourceData) save.resourceData.resMap = known.resourceData?.resMap ?? [];
  if (save.propertyData) save.propertyData.unclaimedDatas = known.propertyData?.unclaimedDatas ?? [];
  return encodeParts(partsOf(save));
}

const playerDataIn = (parts: PartBytes): pb.UserPlayerData =>
  fromBinary(pb.UserPlayerDataSchema, parts.get(PLAYER_PART) ?? new Uint8Array());

function uploadIdOf(parts: PartBytes): string {
  const { userId, lastLoginTs } = playerDataIn(parts);
  return `${userId}:${lastLoginTs}`;
}
