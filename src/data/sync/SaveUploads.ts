import { create } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { Logger } from '#framework/host/Logger';
import { md5 } from '#framework/utils/md5';
import type { UploadRequest } from '#net/ports';
import * as pb from '#schema/pb';
import { decodeParts, type PartBytes, sameBytes, textOfParts } from '../models/saveBytes';
import { MAX_PART, OPERATION_LOG_PART, PLAYER_PART, SAVE_PARTS } from '../models/saveParts';
import type { SyncData, UserDataModel } from '../UserDataModel';
import { ServerCopies } from './ServerCopies';
import type { UploadInfos } from './UploadInfos';
import { unsentPlay } from './unsentPlay';
import { withServerChanges } from './withServerChanges';

/** Knows which parts and which version the server has. So uploads can leave out unchanged parts and confirmed gains. */
export class SaveUploads {
  /**
   * Last version that this device and the server agreed on. undefined if it is unknown, for example after an upload
   * without a response.
   */
  lastUpedUserDataVersion: number | undefined;
  /** The last upload, whether or not the server has accepted it. undefined before the first one. */
  lastUpload: PartBytes | undefined;
  readonly copies: ServerCopies;
  /**
   * True after a failed request, until the server save was fetched. The server may have changed its save or not.
   */
  isUnsettled = false;
  private lastUpedUserDataTagMap: PartBytes | undefined;
  /**
   * Version of the last upload, whether or not the server has accepted it. Before the first upload, the version that
   * was loaded.
   */
  private lastSentVersion = 0;

  constructor(private readonly save: UserDataModel) {
    this.copies = new ServerCopies(save.copyStorage);
  }

  /**
   * Call this after the save was loaded. Its version may already have been uploaded, so the next upload gets a higher
   * one.
   */
  markLoadedVersionSent(): void {
    this.lastSentVersion = this.save.version;
  }

  /** True if the server has everything of this save. */
  get isUpToDate(): boolean {
    const { parts } = this.save.getSyncData();
    const ignored: readonly number[] = [PLAYER_PART, OPERATION_LOG_PART];
    return !this.isUnsettled && [...parts.keys()].every((no) => ignored.includes(no) || !this.hasChanged(no, parts));
  }

  /** Makes the next upload contain all parts. */
  resendAllParts(): void {
    this.lastUpedUserDataVersion = undefined;
    this.lastUpedUserDataTagMap = undefined;
  }

  /**
   * Gives the save a version that the server does not have yet. Repeated calls before an upload don't raise it further.
   */
  raiseAboveServerVersion(): void {
    this.save.version = Math.max(this.save.version, this.highestServerVersion + 1);
  }

  /**
   * Collects the data of an upload. Call this directly before the upload is sent, because the save can change until
   * then.
   */
  createInfos(preSign: string): UploadInfos {
    const sync = this.writeSaveToUpload();
    const parts = this.copies.markUpload(sync.parts);
    const changed = SAVE_PARTS.filter(
      ({ no }) => this.hasChanged(no, parts) || (no === OPERATION_LOG_PART && hasGains(sync.userData)),
    );
    const validDataKeyNO = changed.map(({ no }) => no);
    Logger.info(`save keys ${changed.map(({ field }) => field).join()}`);
    const { version } = this.save;
    this.lastSentVersion = version;
    this.lastUpload = parts;
    const text = textOfParts(parts);
    const knownVersion = this.lastUpedUserDataVersion ?? this.copies.newest?.version ?? 0;
    this.copies.add({ version: knownVersion, since: version, parts }, text);
    return {
      userDataTagMap: parts,
      upUserData: decodeParts(new Map([...parts].filter(([no]) => validDataKeyNO.includes(no)))),
      validDataKeyNO,
      version,
      preVersion: this.lastUpedUserDataVersion,
      preSign,
      sign: md5(text),
      maxPbFieldId: MAX_PART,
      snapshot: sync.parts,
      actionCount: unsentPlay.recordedActions,
    };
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
    });
  }

  complete(infos: UploadInfos | undefined, succeeded: boolean): void {
    if (succeeded && !infos) return;
    if (!succeeded || !infos) {
      this.isUnsettled = true;
      this.resendAllParts();
      this.save.operationData.rollback();
      return;
    }
    const { userDataTagMap: parts } = infos;
    // False if the response has contained a changed save or changed amounts.
    if (this.copies.newest?.parts === parts) this.lastUpedUserDataTagMap = parts;
    this.setAgreedVersion(infos.version);
    unsentPlay.markSent(infos.actionCount);
    this.save.updateSnapshot(infos.snapshot);
    this.save.operationData.endUpdate();
  }

  /** Call this when the save on this device contains everything of a save from the server. */
  acceptServerSave(version: number, parts: PartBytes, isComputed = false): void {
    this.isUnsettled = false;
    this.lastUpedUserDataTagMap = undefined;
    this.setAgreedVersion(version);
    this.save.version = Math.max(this.save.version, version) + 1;
    this.copies.add({ version, since: this.save.version, parts, isComputed });
  }

  /**
   * Runs `apply`, which adds amounts from the server to the save. Does nothing if a newer server save was applied already.
   * `apply` gets the uploaded save and the current one, because the player may have continued since.
   */
  applyServerAmounts(version: number, apply: (sent: pb.UserData | undefined, live: pb.UserData) => void): void {
    if (version <= (this.lastUpedUserDataVersion ?? 0)) return;
    const { lastUpload } = this;
    const { parts: before, userData } = this.save.getSyncData();
    apply(lastUpload && decodeParts(lastUpload), userData);
    const { parts: after } = this.save.getSyncData();
    // The server has added the same amounts to the uploaded save.
    this.acceptServerSave(version, withServerChanges(before, after, lastUpload ?? before), true);
  }

  /** Never lowers the version, because the server may have changed the save after the upload. */
  private setAgreedVersion(version: number): void {
    this.lastUpedUserDataVersion = Math.max(version, this.lastUpedUserDataVersion ?? 0);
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
    this.save.version = Math.max(this.save.version, this.highestServerVersion) + 1;
    this.save.synchronize2(sync);
    return this.save.getSyncData();
  }

  private hasChanged(no: number, parts: PartBytes): boolean {
    const bytes = parts.get(no);
    return bytes !== undefined && !sameBytes(bytes, this.lastUpedUserDataTagMap?.get(no));
  }
}

const hasGains = (save: pb.UserData): boolean => Boolean(save.operationData?.data?.length);
