import { create, fromBinary, type Message } from '@bufbuild/protobuf';
import { base64Encode } from '@bufbuild/protobuf/wire';
import { Logger } from '#framework/Logger';
import type { UploadRequest } from '#net/ports';
import * as pb from '#schema/pb';
import type { ServedSave } from './chooseSave';
import { deviceName } from './deviceName';
import { digestOfParts, encodeParts, joinParts, type PartBytes, sameBytes } from './saveBytes';
import {
  ADDITIVE_PARTS,
  MAX_PART,
  OPERATION_LOG_PART,
  PLAYER_PART,
  partsOf,
  REPLACEABLE_PARTS,
  SAVE_PARTS,
} from './saveParts';
import type { UploadInfos } from './UploadInfos';
import type { SyncData, UserDataModel } from './UserDataModel';
import { unsentPlay } from './unsentPlay';

interface SentUpload {
  readonly version: number;
  readonly sign: string;
  readonly parts: PartBytes;
  /** What was played before it left. */
  readonly actionCount: number;
}

/** Uploads without an answer that are remembered: the server may have taken any of them. */
const MAX_REMEMBERED_UPLOADS = 4;

/**
 * The books of what the server has: each upload carries only the parts that changed since the last accepted one, and
 * the log of gains until the server has taken it. PlayerManager owns them.
 */
export class SaveUploads {
  /** The version that both sides agreed on last; none when that is not known. */
  lastUpedUserDataVersion: number | undefined;
  /** The last upload that arrived, and those of which that is not known; the latest first. */
  private sent: readonly SentUpload[] = [];
  private lastUpedUserDataTagMap: PartBytes | undefined;
  /** The last version that may lie at the server. */
  private lastSentVersion = 0;

  constructor(private readonly save: UserDataModel) {}

  /** The game begins with this save; the page of before may have sent it. */
  markLoadedVersionSent(): void {
    this.lastSentVersion = this.save.version;
  }

  /** What the server gave or took up to this version is here, by an answer or with a save. */
  get knownServerVersion(): number {
    return Math.max(this.save.playerData.grantVersion, this.lastUpedUserDataVersion ?? 0);
  }

  /** The next upload carries every part. What has come here stays known. */
  resendAllParts(): void {
    this.save.playerData.grantVersion = this.knownServerVersion;
    this.lastUpedUserDataVersion = undefined;
    this.lastUpedUserDataTagMap = undefined;
  }

  /**
   * Each save step gets a version of its own. The save also tells up to which one it knows the server's: after a restart
   * that shows whether it has missed anything.
   */
  raiseVersion(): void {
    this.setVersion(this.save.playerData.increaseVersion());
  }

  /**
   * Changes get a version that the server does not know with other contents. One is enough until the next upload: a save
   * that ran far ahead here would win over what the player does on another device.
   */
  raiseAboveServerVersion(): void {
    this.setVersion(Math.max(this.save.version, this.highestServerVersion + 1));
  }

  /** Of the save as it is now: it may have changed while the request waited for its turn. */
  createInfos(preSign: string): UploadInfos {
    const { userData, parts } = this.writeSaveToUpload();
    const changed = SAVE_PARTS.filter(
      ({ no }) => this.hasChanged(no, parts) || (no === OPERATION_LOG_PART && hasGains(userData)),
    );
    Logger.info(`save keys ${changed.map(({ field }) => field).join()}`);
    this.lastSentVersion = this.save.version;
    const sign = digestOfParts(parts);
    const { recordedActions: actionCount } = unsentPlay;
    this.sent = [{ version: this.save.version, sign, parts, actionCount }, ...this.sent].slice(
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

  /** What went out last. */
  get lastUpload(): object | undefined {
    return this.sent[0];
  }

  /** What the server has changed in a save of this page; nothing when it goes on from another one. */
  serverChangesIn(reply: pb.NsUserData): ServedSave['serverChanges'] {
    const sent = this.baseOf(reply);
    if (!sent || !reply.data) return undefined;
    // An upload whose answer got lost lies there as it was sent.
    if (reply.version <= Math.max(this.knownServerVersion, sent.version)) return 'none';
    const served = encodeParts(partsOf(reply.data));
    const { parts: live } = this.save.getSyncData();
    const isSame = (one: PartBytes, no: number) => sameBytes(one.get(no) ?? EMPTY, sent.parts.get(no) ?? EMPTY);
    const fits = (no: number) => ADDITIVE_PARTS.includes(no) || (REPLACEABLE_PARTS.includes(no) && isSame(live, no));
    return [...served.keys()].every((no) => no === PLAYER_PART || isSame(served, no) || fits(no)) ? 'fitting' : 'more';
  }

  /** What a save of the server began as; nothing when it did not go on from one of this page. */
  baseOf({ version, sign }: pb.NsUserData): SentUpload | undefined {
    if (sign) return this.sent.find((each) => each.sign === sign);
    const [last] = this.sent;
    return last && [0, 1].includes(version - last.version) ? last : undefined;
  }

  /** What went out last, which the server has counted on. */
  get lastSentSave(): pb.UserData | undefined {
    const [last] = this.sent;
    return last && fromBinary(pb.UserDataSchema, joinParts(last.parts));
  }

  /** The upload as a message; the gains in it are signed for this very request and count as under way from now on. */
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
    // The server may have gone on from this save: which parts it has changed is not known, so all of them go up again.
    const parts = (this.lastUpedUserDataVersion ?? 0) > infos.version ? new Map() : infos.userDataTagMap;
    this.lastUpedUserDataTagMap = parts;
    this.agreeOn(infos.version);
    this.sent = this.sent.slice(0, this.sent.findIndex(({ sign }) => sign === infos.sign) + 1);
    unsentPlay.markSent(this.sent.at(-1)?.actionCount);
    this.save.updateSnapshot(parts);
    this.save.operationData.endUpdate();
  }

  /** What the server has changed up to this version is here now. */
  acceptServerVersion(version: number): void {
    this.lastUpedUserDataTagMap = undefined;
    this.agreeOn(version);
    this.save.playerData.grantVersion = this.knownServerVersion;
    this.save.version = Math.max(this.save.version, version);
  }

  /** This save counts without what the server gave: the server takes that back with the next upload, which has to be above. */
  dropServerChanges({ version, playedVersion: played, grantVersion: given, origin: from }: ServedSave): void {
    // What this device has sent lacks nothing from before, whether or not it has heard that it arrived.
    if (from === 'here') this.save.playerData.grantVersion = Math.max(this.knownServerVersion, played);
    if (given > this.knownServerVersion) this.save.version = Math.max(this.save.version, version + 1);
  }

  /** Versions only rise; the server may have gone on from the upload's own. */
  private agreeOn(version: number): void {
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
   * What goes up under a version lies under the same on this device, or two saves of one version would meet at the next
   * login. And no version goes up twice: the server may have gone on from one whose answer got lost.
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
