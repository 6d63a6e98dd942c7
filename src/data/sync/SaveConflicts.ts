import { Logger } from '#framework/host/Logger';
import type * as pb from '#schema/pb';
import { decodeParts, digestOfReply, encodeParts, type PartBytes, sameBytes } from '../models/saveBytes';
import { partsOf, SCENE_PARTS } from '../models/saveParts';
import { saveReplaced } from '../saveMoments';
import type { UserDataModel } from '../UserDataModel';
import type { SaveServer } from './SaveServer';
import type { SaveSync } from './SaveSync';
import { isChangedUpload } from './ServerCopies';
import { unsentPlay } from './unsentPlay';
import { withServerChanges } from './withServerChanges';

/** The static members of `PlayerManager` that `SaveConflicts` uses. */
interface SaveConflictsContext {
  readonly server: SaveServer | undefined;
  userDataSnapshotMd5: string;
  updateUserDataDirectly(data: pb.UserData, announce: boolean): void;
}

/** Handles differences between the save of this page and the save of the server or of another browser tab. */
export class SaveConflicts {
  /**
   * True if the last fetched server save was the last upload with changes by the server, such as a granted reward. False
   * if the server has not received that upload.
   */
  hasServerChanges = false;
  private isCheckingSession = false;

  constructor(
    private readonly save: UserDataModel,
    private readonly saving: SaveSync,
    private readonly context: SaveConflictsContext,
  ) {}

  /**
   * Compares the local save with the server save at the start of the game. Uses one of them, or the local save with the
   * server's changes. Returns true if progress of this device was replaced by that of another device.
   */
  mergeAtStart(reply: pb.NsUserData, userId: string | undefined): boolean {
    const { save } = this;
    const { copies } = this.saving.uploads;
    const { version } = reply;
    const hasRestored = userId !== undefined && save.restoreSetAsideSave(userId);
    copies.load(save.version);
    const isOtherUser = userId !== undefined && userId !== save.userId;
    const isForced = isOtherUser || (save.wasLocalSaveUnreadable && !hasRestored);
    const parts = partsIn(reply);
    const base = copies.baseOf(parts, reply.version);
    // Without copies, it is unknown which device has uploaded the server save.
    const isNews = copies.newest ? copies.isNews(version) : !unsentPlay.exists;
    let hasLostProgress = false;
    if (base && !isForced) {
      const { changed, merged } = this.merge(base, parts);
      if (changed.size) {
        const data = decodeParts(merged);
        // `merged` contains the current time. With it, the producers on event boards would stay slow on a new day.
        if (data.playerData) data.playerData.lastLoginTs = save.playerData.lastLoginTime;
        save.override({ version: save.version, data }, true);
      }
    } else if (save.override(reply, isForced || isNews)) {
      // Without copies, the server save can be the last upload of this device, whose response has not arrived.
      hasLostProgress = !isForced && !hasRestored && unsentPlay.exists && copies.newest !== undefined;
      unsentPlay.markSent();
      // If the storage is full, deletes the old save. Otherwise the next start would use it.
      if (!save.synchronize()) save.delete();
    }
    this.accept(reply, parts);
    return hasLostProgress;
  }

  /**
   * Compares the save of the running game with the server save, and adds the server's changes to it. Returns false if the
   * game has known this server save before.
   */
  resolve(reply: pb.NsUserData, announce: boolean): boolean {
    const { save } = this;
    const { copies, lastUpload } = this.saving.uploads;
    const parts = partsIn(reply);
    const base = copies.baseOf(parts, reply.version);
    this.hasServerChanges = lastUpload !== undefined && isChangedUpload(lastUpload, parts);
    Logger.info(`This device has save ${save.version}, the server has save ${reply.version}.`);
    if (!base && copies.isNews(reply.version)) {
      // Another device has uploaded its save.
      this.stopForOtherSave();
      return true;
    }
    // Without a base, the server has lost data. This save then stays as it is, and is uploaded again.
    if (!base) save.updateSnapshot(parts);
    const { changed, merged } = this.merge(base ?? parts, parts);
    const isNew = this.accept(reply, parts);
    if (SCENE_PARTS.some((no) => changed.has(no))) {
      save.override({ version: save.version, data: decodeParts(merged) }, true);
      save.synchronize();
      this.stopForOtherSave();
    } else if (changed.size) {
      save.replaceFeatureParts(changed);
      this.context.updateUserDataDirectly(decodeParts(changed), announce);
    }
    // `ServerCopies` cannot use copies that are newer than the local save.
    this.saving.writeIfChanged();
    return isNew;
  }

  /**
   * Applies the save in a response, and keeps what was played since the request. Ignores changes on the board and in
   * similar parts, because the feature that has sent the request makes them itself.
   */
  applyResponse(reply: pb.NsUserData, announce: boolean): void {
    const { copies } = this.saving.uploads;
    // The game has fetched a newer save before this response arrived.
    if (!copies.isNews(reply.version)) return;
    const parts = partsIn(reply);
    const base = copies.baseOf(parts, reply.version) ?? copies.newest?.parts ?? new Map();
    const { changed } = this.merge(base, parts);
    this.accept(reply, new Map([...base, ...parts]));
    this.context.updateUserDataDirectly(decodeParts(changed), announce);
  }

  /** Adds the changes that the server has made since `base`. `changed` contains only the parts that differ then. */
  private merge(base: PartBytes, server: PartBytes): { readonly merged: PartBytes; readonly changed: PartBytes } {
    const { parts: own } = this.save.getSyncData();
    const merged = withServerChanges(base, server, own);
    return { merged, changed: new Map([...merged].filter(([no, bytes]) => !sameBytes(bytes, own.get(no)))) };
  }

  /** Call this when this save contains everything of the server save. Returns false if the server save was known. */
  private accept(reply: pb.NsUserData, parts: PartBytes): boolean {
    const digest = digestOfReply(reply);
    const isNew = digest !== this.context.userDataSnapshotMd5;
    this.context.userDataSnapshotMd5 = digest;
    this.saving.uploads.acceptServerSave(reply.version, parts);
    return isNew;
  }

  /**
   * Called when another browser tab has written the local save. Requests the save from the server. If the request
   * succeeds, this tab still has the session and continues to write. Otherwise it stops saving.
   */
  async checkSession(): Promise<void> {
    if (this.saving.isStopped || this.isCheckingSession) return;
    this.isCheckingSession = true;
    try {
      await this.context.server?.fetchSave();
      if (!this.saving.isStopped) this.save.reclaimLocalSave();
    } catch (error) {
      Logger.info('Another page uses the session.', error);
      if (!this.saving.isStopped) this.stopForOtherSave();
    } finally {
      this.isCheckingSession = false;
    }
  }

  private stopForOtherSave(): void {
    this.saving.isStopped = true;
    saveReplaced.emit();
  }
}

const partsIn = ({ data }: pb.NsUserData): PartBytes => encodeParts(data ? partsOf(data) : new Map());
