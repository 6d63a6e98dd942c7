import { create, fromBinary, type Message } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { Logger } from '#framework/host/Logger';
import type { UploadRequest } from '#net/ports';
import * as pb from '#schema/pb';
import { digestOfParts, encodeParts, joinParts, type PartBytes, sameBytes } from '../models/saveBytes';
import {
  ADDITIVE_PARTS,
  MAX_PART,
  OPERATION_LOG_PART,
  PLAYER_PART,
  partsOf,
  REPLACEABLE_PARTS,
  SAVE_PARTS,
} from '../models/saveParts';
import type { SyncData, UserDataModel } from '../UserDataModel';
import type { ServedSave } from './chooseSave';
import { deviceName } from './deviceName';
import type { UploadInfos } from './UploadInfos';
import { unsentPlay } from './unsentPlay';

interface SentUpload {
  readonly version: number;
  readonly sign: string;
  readonly parts: PartBytes;
  /** Number of player actions from the start of the game until this upload. */
  readonly actionCount: number;
}

/** Number of uploads to remember. Without a response it is unknown which of them the server has. */
const MAX_REMEMBERED_UPLOADS = 4;

/** Knows which parts and which version the server has. So uploads can leave out unchanged parts and confirmed gains. */
export class SaveUploads {
  /**
   * Last version that this device and the server agreed on. undefined if it is unknown, for example after an upload
   * without a response.
   */
  lastUpedUserDataVersion: number | undefined;
  /** The latest uploads, newest first. */
  private lastUploads: readonly SentUpload[] = [];
  private lastUpedUserDataTagMap: PartBytes | undefined;
  /**
   * Version of the last upload, whether or not the server has accepted it. Before the first upload, the version that
   * was loaded.
   */
  private lastSentVersion = 0;

  constructor(private readonly save: UserDataModel) {}

  /**
   * Call this after the save was loaded. Its version may already have been uploaded, so the next upload gets a higher
   * one.
   */
  markLoadedVersionSent(): void {
    this.lastSentVersion = this.save.version;
  }

  /** This save contains all changes that the server has made up to this version. */
  get knownServerVersion(): number {
    return Math.max(this.save.playerData.grantVersion, this.lastUpedUserDataVersion ?? 0);
  }

  /** Makes the next upload contain all parts. `knownServerVersion` stays the same. */
  resendAllParts(): void {
    this.save.playerData.grantVersion = this.knownServerVersion;
    this.lastUpedUserDataVersion = undefined;
    this.lastUpedUserDataTagMap = undefined;
  }

  /**
   * Gives the save a new version. Also stores `knownServerVersion` in the save, which shows after a restart whether
   * changes by the server are missing.
   */
  raiseVersion(): void {
    this.setVersion(this.save.playerData.increaseVersion());
  }

  /**
   * Gives the save a version that the server does not have yet. Repeated calls before an upload don't raise it further:
   * with a much higher version, this save would win over progress from another device.
   */
  raiseAboveServerVersion(): void {
    this.setVersion(Math.max(this.save.version, this.highestServerVersion + 1));
  }

  /**
   * Collects the data of an upload. Call this directly before the upload is sent, because the save can change until
   * then.
   */
  createInfos(preSign: string): UploadInfos {
    const { userData, parts } = this.writeSaveToUpload();
    const changed = SAVE_PARTS.filter(
      ({ no }) => this.hasChanged(no, parts) || (no === OPERATION_LOG_PART && hasGains(userData)),
    );
    Logger.info(`save keys ${changed.map(({ field }) => field).join()}`);
    this.lastSentVersion = this.save.version;
    const sign = digestOfParts(parts);
    const { recordedActions: actionCount } = unsentPlay;
    this.lastUploads = [{ version: this.save.version, sign, parts, actionCount }, ...this.lastUploads].slice(
      0,
      MAX_REMEMBERED_UPLOADS,
    );
    return {
      userDataTagMap: parts,
      upUserData: pick(userData, changed),
      validDataKeyNO: changed.map(({ no }) => no),
      version: this.save.version,
      preVersion: this.lastUpedUserDataVersion,
      preSign,
      sign,
      maxPbFieldId: MAX_PART,
    };
  }

  /**
   * A different object for each upload. Compare it to find out whether another upload was sent in the meantime.
   * undefined before the first upload.
   */
  get lastUpload(): object | undefined {
    return this.lastUploads[0];
  }

  /**
   * Returns what the server has changed in the save since this game uploaded it. undefined if this is unknown, for
   * example because another device has uploaded the save.
   */
  serverChangesIn(reply: pb.NsUserData): ServedSave['serverChanges'] {
    const baseUpload = this.findBaseUpload(reply);
    if (!baseUpload || !reply.data) return undefined;
    // The current save already contains everything that the server save contains.
    if (reply.version <= Math.max(this.knownServerVersion, baseUpload.version)) return 'none';
    const serverParts = encodeParts(partsOf(reply.data));
    const { parts: currentParts } = this.save.getSyncData();
    const isSame = (one: PartBytes, no: number) => sameBytes(one.get(no) ?? EMPTY, baseUpload.parts.get(no) ?? EMPTY);
    const fits = (no: number) =>
      ADDITIVE_PARTS.includes(no) || (REPLACEABLE_PARTS.includes(no) && isSame(currentParts, no));
    return [...serverParts.keys()].every((no) => no === PLAYER_PART || isSame(serverParts, no) || fits(no))
      ? 'fitting'
      : 'more';
  }

  /**
   * Returns the upload on which the server save is based. undefined if the game does not remember this upload, for
   * example after a restart.
   */
  findBaseUpload({ version, sign }: pb.NsUserData): SentUpload | undefined {
    if (sign) return this.lastUploads.find((each) => each.sign === sign);
    const [last] = this.lastUploads;
    return last && [0, 1].includes(version - last.version) ? last : undefined;
  }

  get lastSentSave(): pb.UserData | undefined {
    const [last] = this.lastUploads;
    return last && fromBinary(pb.UserDataSchema, joinParts(last.parts));
  }

  /** Creates the message of an upload. Signs the gains in it for this request and marks them as sent. */
  createMessage(infos: UploadInfos, request: UploadRequest): pb.NcUserSaveData {
    const log = infos.upUserData.operationData;
    if (log) {
      const { playerData, operationData } = this.save;
      const head = request.msgRawData?.head;
      const data = log.data ?? new Uint8Array();
      log.sign = operationData.md5SignWith(
        head?.cTime ?? 0,
        playerData.userId,
        head?.msgId ?? '',
        playerData.userToken,
        base64Encode(data),
      );
      operationData.beginUpdate(data);
    }
    return create(pb.NcUserSaveDataSchema, {
      data: infos.upUserData,
      version: infos.version,
      preVersion: infos.preVersion,
      validData: infos.validDataKeyNO,
      preSign: infos.preSign,
      nowSign: infos.sign,
      maxPbFieldId: infos.maxPbFieldId,
      device: deviceName(),
    });
  }

  complete(infos: UploadInfos, succeeded: boolean): void {
    if (!succeeded) {
      this.resendAllParts();
      this.save.operationData.rollback();
      return;
    }
    // If the server has changed the save after this upload, it is unknown which parts have changed. Then the next
    // upload contains all parts.
    const parts = (this.lastUpedUserDataVersion ?? 0) > infos.version ? new Map() : infos.userDataTagMap;
    this.lastUpedUserDataTagMap = parts;
    this.setAgreedVersion(infos.version);
    this.lastUploads = this.lastUploads.slice(0, this.lastUploads.findIndex(({ sign }) => sign === infos.sign) + 1);
    unsentPlay.markSent(this.lastUploads.at(-1)?.actionCount);
    this.save.updateSnapshot(parts);
    this.save.operationData.endUpdate();
  }

  /** Call this when all changes by the server up to this version were applied. */
  acceptServerVersion(version: number): void {
    this.lastUpedUserDataTagMap = undefined;
    this.setAgreedVersion(version);
    this.save.playerData.grantVersion = this.knownServerVersion;
    this.save.version = Math.max(this.save.version, version);
  }

  /**
   * Call this if the current save is used instead of the server save. If the current save lacks grants, raises its
   * version above that of the server save. The server then accepts the next upload and undoes these grants.
   */
  discardServerChanges({ version, playedVersion, grantVersion, origin }: ServedSave): void {
    // The server save is based on an upload of this device. So this save contains everything up to that upload, even if
    // its response was lost.
    if (origin === 'here') this.save.playerData.grantVersion = Math.max(this.knownServerVersion, playedVersion);
    if (grantVersion > this.knownServerVersion) this.save.version = Math.max(this.save.version, version + 1);
  }

  /** Never lowers the version, because the server may have changed the save after the upload. */
  private setAgreedVersion(version: number): void {
    this.lastUpedUserDataVersion = Math.max(version, this.lastUpedUserDataVersion ?? 0);
  }

  private setVersion(version: number): void {
    this.save.playerData.grantVersion = this.knownServerVersion;
    this.save.version = version;
  }

  private get highestServerVersion(): number {
    return Math.max(this.lastSentVersion, this.lastUpedUserDataVersion ?? 0);
  }

  /**
   * Stores the save on this device and returns it for an upload.
   *
   * The stored and the uploaded save must have the same version. Otherwise two different saves with one version could
   * be compared at the next login. A version that was uploaded before is not used again, because the server may have
   * changed that save.
   */
  private writeSaveToUpload(): SyncData {
    const sync = this.save.getSyncData();
    if (this.save.version > this.highestServerVersion && this.save.isWritten(sync)) return sync;
    this.setVersion(Math.max(this.save.version, this.highestServerVersion) + 1);
    this.save.synchronize2(sync);
    return this.save.getSyncData();
  }

  private hasChanged(no: number, parts: PartBytes): boolean {
    const bytes = parts.get(no);
    return bytes !== undefined && !sameBytes(bytes, this.lastUpedUserDataTagMap?.get(no));
  }
}

const EMPTY = new Uint8Array();

const hasGains = (save: pb.UserData): boolean => Boolean(save.operationData?.data?.length);

function pick(save: pb.UserData, parts: readonly { no: number; field: string }[]): pb.UserData {
  const messages = partsOf(save);
  const fields = parts.map(({ no, field }): [string, Message | undefined] => [field, messages.get(no)]);
  return Object.assign(create(pb.UserDataSchema), Object.fromEntries(fields));
}
