import { fromBinary, toBinary } from '@bufbuild/protobuf';
import { base64Decode } from '@bufbuild/protobuf/wire';
import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import { encodeParts, type PartBytes, sameParts, textOfParts } from '../models/saveBytes';
import { PLAYER_PART, partsOf } from '../models/saveParts';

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

/** Storage for the copies. `write` can ignore a text, for example if the storage is full. */
interface CopyStorage {
  read(slot: number): string;
  write(slot: number, text: string): void;
}

/** There are three copies, because it is unknown after uploads without a response which of them the server has. */
const SLOTS: readonly number[] = [0, 1, 2];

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
  private lastUploadTime = 0;

  constructor(private readonly storage: CopyStorage) {}

  /** Loads the copies that a local save with this version contains. */
  load(localVersion: number): void {
    const stored = SLOTS.flatMap((slot) => this.read(slot) ?? []);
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

  /**
   * Adds a copy, or makes it the newest one if it is known. Then the storage already has it. `text` is the result of
   * `textOfParts`.
   */
  add(copy: ServerCopy, text = textOfParts(copy.parts)): void {
    const known = this.copies.find(({ parts }) => sameParts(parts, copy.parts));
    const others = this.copies.filter((each) => each !== known).slice(0, SLOTS.length - 1);
    const slot = known?.slot ?? SLOTS.find((free) => others.every((each) => each.slot !== free)) ?? 0;
    this.copies = [{ ...copy, since: known?.since ?? copy.since, slot }, ...others];
    const { version, since, isComputed = false } = copy;
    if (!known) this.storage.write(slot, [version, since, Number(isComputed), text].join(':'));
  }

  /** Returns the save that the server has changed. undefined if another device has uploaded it. */
  baseOf(served: PartBytes, servedVersion: number): PartBytes | undefined {
    const upload = uploadIdOf(served);
    const base = this.copies.find(({ parts }) => uploadIdOf(parts) === upload);
    // The server has changed nothing since it sent these amounts.
    if (base?.isComputed && servedVersion <= base.version) return served;
    return base?.parts;
  }

  /** Returns the parts of a new upload, with a login time that identifies it. The server does not change this time. */
  markUpload(parts: PartBytes): PartBytes {
    const playerData = playerDataIn(parts);
    this.lastUploadTime = Math.max(TickManager.timestamp, this.lastUploadTime + 1);
    playerData.lastLoginTs = this.lastUploadTime;
    return new Map([...parts, [PLAYER_PART, toBinary(pb.UserPlayerDataSchema, playerData)]]);
  }

  private read(slot: number): StoredCopy | undefined {
    const [version, since, isComputed, text] = this.storage.read(slot).split(':');
    if (!text) return undefined;
    try {
      const save = fromBinary(pb.UserDataSchema, base64Decode(text));
      const parts = encodeParts(partsOf(save));
      return { version: Number(version), since: Number(since), isComputed: isComputed === '1', parts, slot };
    } catch (error) {
      Logger.warn('A copy of the server save is damaged and is ignored.', error);
      return undefined;
    }
  }
}

const playerDataIn = (parts: PartBytes): pb.UserPlayerData =>
  fromBinary(pb.UserPlayerDataSchema, parts.get(PLAYER_PART) ?? new Uint8Array());

function uploadIdOf(parts: PartBytes): string {
  const { userId, lastLoginTs } = playerDataIn(parts);
  return `${userId}:${lastLoginTs}`;
}
