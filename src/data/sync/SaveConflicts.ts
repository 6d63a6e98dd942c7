import { Logger } from '#framework/host/Logger';
import type * as pb from '#schema/pb';
import { saveReplaced } from '../saveMoments';
import { describeServerSave, type UserDataModel } from '../UserDataModel';
import { chooseSave } from './chooseSave';
import { withPlaySince } from './playedMeanwhile';
import type { SaveServer } from './SaveServer';
import type { SaveSync } from './SaveSync';
import { unsentPlay } from './unsentPlay';

/** The static members of `PlayerManager` that `SaveConflicts` uses. */
interface SaveConflictsContext {
  readonly server: SaveServer | undefined;
  sync(): void;
  forceSync(): void;
  updateLatestUserData(reply: pb.NsUserData, announce: boolean, mergedSave?: pb.UserData): void;
}

/** Result of the comparison at the start of the game. */
interface StartMerge {
  /** True if the server save has replaced the local one. */
  readonly hasReplaced: boolean;
  /** True if it came from another device and has replaced progress of this device. */
  readonly hasLostProgress: boolean;
}

/** Handles differences between the save of this page and the save of the server or of another browser tab. */
export class SaveConflicts {
  private isCheckingSession = false;

  constructor(
    private readonly save: UserDataModel,
    private readonly saving: SaveSync,
    private readonly context: SaveConflictsContext,
  ) {}

  /** Compares the local save with the server save at the start of the game, and uses one of them. */
  mergeAtStart(reply: pb.NsUserData, userId: string | undefined): StartMerge {
    const { save } = this;
    const hasRestored = userId !== undefined && save.restoreSetAsideSave(userId, reply.version ?? 0);
    const isOtherUser = userId !== undefined && userId !== save.userId;
    const isForced = !hasRestored && (isOtherUser || save.wasLocalSaveUnreadable);
    const hasReplaced = save.override(reply, isForced);
    const serverSave = describeServerSave(reply);
    if (hasReplaced) save.playerData.grantVersion = serverSave.version;
    else this.saving.uploads.discardServerChanges(serverSave);
    const hasLostProgress = hasReplaced && !isForced && serverSave.origin === 'elsewhere' && unsentPlay.exists;
    if (hasReplaced) unsentPlay.markSent();
    return { hasReplaced, hasLostProgress };
  }

  /**
   * Compares the save of the running game with the server save, and uses one of them or both. `isRefused` is true if
   * the server has refused this save.
   */
  resolve(reply: pb.NsUserData, announce: boolean, isRefused: boolean): void {
    const { save, context } = this;
    const { uploads } = this.saving;
    const serverSave = { ...describeServerSave(reply), serverChanges: uploads.serverChangesIn(reply) };
    const ownSave = {
      version: save.version,
      knownServerVersion: uploads.knownServerVersion,
      hasUnsentPlay: unsentPlay.exists,
    };
    const choice = chooseSave(ownSave, serverSave, isRefused);
    Logger.info(`This device has save ${save.version}, the server has save ${reply.version}. Used: ${choice}.`);
    if (choice === 'both') {
      this.applyResponse(reply, announce);
      // The server does not have the latest changes of this device yet.
      context.sync();
    } else if (choice === 'own') {
      uploads.discardServerChanges(serverSave);
      // If the server has just refused this save, it would refuse it again.
      if (!isRefused) this.sendMissing(reply);
    } else if (serverSave.origin === 'unknown') {
      save.override(reply, true);
      context.updateLatestUserData(reply, announce);
    }
    // The server save cannot be merged into the running game, so the game must restart.
    else this.stopForOtherSave();
  }

  /** Applies the save in a response, unless it is already known. Keeps what was played since the request. */
  applyResponse(reply: pb.NsUserData, announce: boolean): void {
    const { uploads } = this.saving;
    // After a reconnect, the same change can arrive twice: in the fetched save and in the response to a repeated
    // request.
    if (reply.version <= uploads.knownServerVersion) return;
    const baseUpload = uploads.findBaseUpload(reply);
    const mergedSave =
      baseUpload && reply.data && withPlaySince(reply.data, baseUpload.parts, this.save.getSyncData().parts);
    this.context.updateLatestUserData(reply, announce, mergedSave);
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

  /**
   * Uploads what the server lacks. If the server has an unexpected version, for example after a loss of data, this is
   * the whole save.
   */
  private sendMissing(reply: pb.NsUserData): void {
    const { uploads } = this.saving;
    if (reply.version === uploads.lastUpedUserDataVersion) {
      this.context.sync();
      return;
    }
    uploads.resendAllParts();
    this.context.forceSync();
  }
}
