import { ClientConfigManager } from '#config/ClientConfigManager';
import { BaseManager } from '#framework/BaseManager';
import { manager } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName, UserType } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { Operation } from '#framework/Operation';
import { PromiseError } from '#framework/PromiseError';
import { RunLoop } from '#framework/RunLoop';
import { services, type UploadRequest } from '#net/ports';
import type { SingleRoomState } from '#net/SingleRoomState';
import { storedAccount } from '#net/StoredAccount';
import type * as pb from '#schema/pb';
import { chooseSave } from './chooseSave';
import { LocalSaveWriter } from './LocalSaveWriter';
import { PendingRequests } from './PendingRequests';
import type { LoginRecord } from './parts/UserPlayerDataModel';
import type { UserResDataModel } from './parts/UserResDataModel';
import { withPlaySince } from './playedMeanwhile';
import { SaveRefusals } from './SaveRefusals';
import type { SaveServer } from './SaveServer';
import { SaveUploads } from './SaveUploads';
import { digestOfSave } from './saveBytes';
import {
  hasRookieGuide,
  isInRookieChecker,
  rookieGuideEnded,
  saveReplaced,
  saveUploaded,
  storeCardsChanged,
} from './saveMoments';
import { serverLink } from './serverLink';
import type { UploadInfos } from './UploadInfos';
import { describeServerSave, UserDataModel } from './UserDataModel';
import { unsentPlay } from './unsentPlay';

const SAVE_OPERATION = 'sync_user_data';
const ROOKIE_CHECKER = 'RookieGuideChecker';
const FETCH_TRIES = 3;

/**
 * Owns the player's save. Decides when it is stored on this device, when it is uploaded, and which save is used if the
 * server has another one.
 *
 * Features change the save through `PlayerManager.instance.userData` and then call `sync` or `forceSync`. README.md
 * explains the version numbers.
 */
@manager('PlayerManager')
export class PlayerManager extends BaseManager {
  /** Connection to the server. If it is undefined, the save stays on this device. */
  static server: SaveServer | undefined = serverLink;
  /** Type of account, such as guest. Set by the login. */
  static userType: UserType | undefined;
  static userDataState: SingleRoomState | undefined;
  /** The server save that was last given to `updateLatestUserData`. */
  static latestUserData: pb.NsUserData | undefined;
  static gameConfigMd5 = '';
  /** Running requests that may change the save. While there are any, `sync` and `forceSync` do nothing. */
  static readonly requests = new PendingRequests();
  private static digest = '';

  userData = new UserDataModel();
  /**
   * True if progress on this device was replaced by the save of another device, and the player has not been told yet.
   */
  hasLostProgress = false;
  private readonly uploads = new SaveUploads(this.userData);
  private readonly refusals = new SaveRefusals();
  private readonly localSaveWriter = new LocalSaveWriter(
    () => this.writeChanges(),
    () => PlayerManager.sync(),
    () => !this.isLostWithPage,
  );
  private busy = false;
  /** True if the game has saved during an upload. If that upload succeeds, the changes are uploaded next. */
  private hasWaitingChanges = false;
  private hasStoppedSaving = false;
  private isCheckingOwner = false;

  /** undefined until the first login has ended. */
  static get instance(): PlayerManager | undefined {
    return Entry.findManager(PlayerManager);
  }

  static get requesting(): boolean {
    return PlayerManager.requests.isAnyPending;
  }

  /** Digest of the latest server save that this device knows. */
  static get userDataSnapshotMd5(): string {
    return PlayerManager.digest;
  }

  static set userDataSnapshotMd5(digest: string) {
    if (digest !== PlayerManager.digest) Logger.warn(`userDataSnapshotMd5 changed -> ${digest}`);
    PlayerManager.digest = digest;
  }

  /**
   * Writes the local save and uploads the changes, soon after this call. If `sync` is called several times until then,
   * it saves only once.
   */
  static sync(): void {
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.enqueue(
      Operation.operationWith(SAVE_OPERATION, () => {
        if (!PlayerManager.requesting) PlayerManager.instance?.saveStep({ forced: false });
      }),
    );
  }

  /** Writes the local save immediately, and starts an upload if none is running. */
  static forceSync(): void {
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.clear();
    PlayerManager.instance?.saveStep({ forced: true });
  }

  /**
   * Uploads the save. Await this before a request that needs the latest save on the server. Returns false if the server
   * has not accepted everything.
   */
  static async upload(): Promise<boolean> {
    const { instance: manager, server } = PlayerManager;
    if (!manager || !server || !PlayerManager.writeLocalSave()) return false;
    const outcome = await server.uploadSave((request) => manager.fillUpload(request));
    manager.refusals.handleOutcome(outcome);
    return outcome.succeeded;
  }

  /** Writes the local save under a new version, without an upload. Returns false if saving has stopped. */
  static synchronizeUserData(): boolean {
    const manager = PlayerManager.instance;
    if (!manager || manager.hasStoppedSaving) return false;
    manager.uploads.raiseVersion();
    manager.userData.synchronize();
    return true;
  }

  /**
   * Writes the local save if it has changed. Returns false if the game has stopped saving. Then don't send requests
   * that may change the save.
   *
   * Normally, an unchanged save keeps its version, because a save with a higher version would win over progress from
   * another device.
   */
  static writeLocalSave(): boolean {
    const manager = PlayerManager.instance;
    if (!manager || manager.hasStoppedSaving) return false;
    manager.writeLocalSave();
    return true;
  }

  /** Adds the save to a request, as `saveData` of its message. Called directly before the request is sent. */
  static signRequestWithUploadUserData(message: unknown, request: UploadRequest): UploadInfos {
    const { uploads } = PlayerManager.getSavingManager();
    const infos = uploads.createInfos(PlayerManager.userDataSnapshotMd5);
    Object.assign(message as object, { saveData: uploads.createMessage(infos, request) });
    return infos;
  }

  /**
   * Called once after each upload. `succeeded` is true only if the server has accepted both the request and the save in
   * it.
   */
  static onUserDataUploadComplete(infos: UploadInfos, succeeded: boolean): void {
    PlayerManager.instance?.uploads.complete(infos, succeeded);
    saveUploaded.emit();
  }

  /**
   * Call this when the server has refused the save of this device. Fetches the server save, and decides which of the
   * two saves is used.
   */
  static requestLatestUserData(announce = false): Promise<void> {
    return PlayerManager.compareWithServerSave(announce, true);
  }

  /** Fetches the server save, and compares it with the current save if there is one. Tries up to three times. */
  static async queryLatestUserData(announce = false): Promise<void> {
    for (let attempt = 1; attempt <= FETCH_TRIES; attempt++) {
      try {
        return await PlayerManager.compareWithServerSave(announce, false);
      } catch (error) {
        Logger.error('[SocketLoginTask] queryLatestUserData error:', error);
      }
    }
    throw PromiseError.errorWith('query latest user data failed.');
  }

  /**
   * Remembers a save from the server and applies it to the current save. At the start of the game there is no current
   * save yet, and `mergeLogin` applies it later.
   */
  static updateLatestUserData(reply: pb.NsUserData, announce: boolean, news = reply.data): void {
    PlayerManager.latestUserData = reply;
    if (!reply.data || !news) return;
    PlayerManager.userDataSnapshotMd5 = digestOfSave(reply.data);
    const manager = PlayerManager.instance;
    if (!manager) return;
    PlayerManager.updateUserDataDirectly(news, announce);
    manager.uploads.acceptServerVersion(reply.version);
    Logger.info(`updateLatestUserData: version ${reply.version}`);
  }

  /**
   * Applies the save in a response, but keeps what was played since the request.
   *
   * After a reconnect, the same change can arrive twice: in the fetched save and in the response to a repeated request.
   * The second one is ignored.
   */
  static takeAnsweredSave(reply: pb.NsUserData, announce = false): void {
    const manager = PlayerManager.instance;
    if (manager && reply.version <= manager.uploads.knownServerVersion) return;
    const sent = manager?.uploads.baseOf(reply);
    const news =
      manager && sent && reply.data && withPlaySince(reply.data, sent.parts, manager.userData.getSyncData().parts);
    PlayerManager.updateLatestUserData(reply, announce, news);
  }

  static updateUserDataDirectly(data: pb.UserData, announce: boolean): void {
    const manager = PlayerManager.instance;
    if (!manager) return;
    manager.userData.overrideUserDataDelta(data);
    if (announce) PlayerManager.dispathUserDataUpdate();
  }

  static dispathUserDataUpdate(): void {
    EventManager.instance?.dispatchEvent(EventName.USER_DATA_UPDATE);
  }

  /** Called when data of the server room has arrived, such as the player's special cards. */
  static updateUserDataState(state: SingleRoomState): void {
    const old = PlayerManager.userDataState;
    PlayerManager.userDataState = state;
    PlayerManager.instance?.onRoomState(state, old);
  }

  static updateUserInfo(record: LoginRecord | undefined): void {
    PlayerManager.instance?.updateUserInfo(record);
  }

  /** Stops saving until the game restarts. */
  static stopSaving(): void {
    const manager = PlayerManager.instance;
    if (manager) manager.hasStoppedSaving = true;
  }

  private static async compareWithServerSave(announce: boolean, isRefused: boolean): Promise<void> {
    const last = PlayerManager.instance?.uploads.lastUpload;
    const reply = await PlayerManager.server?.fetchSave();
    if (!reply) return;
    // Read after the request, because the game may have created its manager in the meantime.
    const manager = PlayerManager.instance;
    if (!manager) PlayerManager.updateLatestUserData(reply, announce);
    // An upload was sent during this request, so the fetched save may be outdated. Fetches it again.
    else if (manager.uploads.lastUpload !== last) await PlayerManager.compareWithServerSave(announce, isRefused);
    else manager.resolveServerSave(reply, announce, isRefused);
  }

  private static getSavingManager(): PlayerManager {
    const manager = PlayerManager.instance;
    if (!manager) throw new Error('The request needs the save, but PlayerManager does not exist yet.');
    if (manager.hasStoppedSaving) throw new Error('The request needs the save, but this page has stopped saving.');
    return manager;
  }

  get userResData(): UserResDataModel {
    return this.userData.resData;
  }

  /**
   * True if the player is a guest who loses the account when the game closes, because the account is not stored
   * permanently.
   */
  get isLostWithPage(): boolean {
    return this.userData.playerData.userType === UserType.Guest && !storedAccount.isPersistent;
  }

  get isBusy(): boolean {
    return this.busy;
  }

  get isSavingStopped(): boolean {
    return this.hasStoppedSaving;
  }

  get lastUpedUserDataVersion(): number | undefined {
    return this.uploads.lastUpedUserDataVersion;
  }

  /**
   * Applies amounts that the server has computed from the last upload, unless a newer server save was applied already.
   * `apply` gets the uploaded save and the current one, because the player may have continued since.
   */
  applyServerAmounts(version: number, apply: (sent: pb.UserData | undefined, live: pb.UserData) => void): void {
    if (version <= this.uploads.knownServerVersion) return;
    apply(this.uploads.lastSentSave, this.userData.userDataModel);
    this.uploads.acceptServerVersion(version);
  }

  override onInit(): void {
    this.userData.askForSave = () => PlayerManager.sync();
    this.userData.onReplaced = () => void this.checkWhoPlays();
    this.mergeLogin();
    this.checkNovice();
    EventManager.instance?.addListener(EventName.UP_LEVEL, () => PlayerManager.sync());
    EventManager.instance?.addListener(EventName.GUIDE_END, this.onGuideEnd, this);
    this.localSaveWriter.start();
  }

  override onDestroy(): void {
    this.localSaveWriter.stop();
  }

  /** Writes the local save at once, because the device may end a game in the background. */
  override onAppEnterBackground(): void {
    this.writeLocalSave();
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.clear();
    void this.syncUserDataToCloud();
  }

  updateUserInfo(record: LoginRecord | undefined): void {
    if (!record) return;
    const { playerData } = this.userData;
    playerData.updatePlayerData(record);
    PlayerManager.server?.setAccount(playerData.userId, playerData.userToken);
  }

  /** Resets the progress on this device, and uploads the result. The account stays. */
  resetData(): void {
    this.uploads.resendAllParts();
    this.userData.clearData();
    PlayerManager.forceSync();
  }

  /**
   * Deletes everything in the save except the account, on the server and on this device. If the upload fails, restores
   * everything and returns false.
   */
  async deleteData(): Promise<boolean> {
    const { userData } = this.userData.getSyncData();
    return this.uploadAndStop(
      () => this.userData.forgetPlayer(),
      () => {
        this.userData.override({ version: this.userData.version + 1, data: userData }, true);
        // Overwrites the empty save if it is already stored on this device. The next automatic save would not do this
        // if the game has stopped saving in the meantime.
        this.userData.synchronize();
      },
      { forgetsAll: true },
    );
  }

  /**
   * Uploads the whole save and then stops saving, for example when the player logs out. If the upload fails, returns
   * false and continues to save.
   */
  leave(): Promise<boolean> {
    return this.uploadAndStop();
  }

  /**
   * Uploads the whole save, and stops saving if this succeeds. `change` runs before the upload, `undo` after a failure.
   */
  private async uploadAndStop(change = (): void => {}, undo = (): void => {}, more = {}): Promise<boolean> {
    const { server } = PlayerManager;
    if (!server || this.hasStoppedSaving) return false;
    const endRequest = PlayerManager.requests.begin();
    let succeeded = false;
    try {
      this.uploads.resendAllParts();
      change();
      ({ succeeded } = await server.uploadSave((request) => this.fillUpload(request, more)));
      if (succeeded) this.hasStoppedSaving = true;
      else undo();
    } finally {
      endRequest();
    }
    if (!succeeded) PlayerManager.forceSync();
    return succeeded;
  }

  async requestLatestConfig(digest: string): Promise<void> {
    try {
      const config = await PlayerManager.server?.fetchConfig();
      if (!config) return;
      PlayerManager.gameConfigMd5 = digest;
      ClientConfigManager.override(config);
      EventManager.instance?.dispatchEvent(EventName.CONFIG_DATA_UPDATE);
    } catch (error) {
      Logger.info('Load config failed.', error);
    }
  }

  private writeLocalSave(): void {
    this.localSaveWriter.recordResult(this.writeChanges());
  }

  /** Writes the local save if it has changed. Returns false if the storage is full. */
  private writeChanges(): boolean {
    const sync = this.userData.getSyncData();
    if (this.hasStoppedSaving || (!this.userData.hasUnwrittenChanges(sync) && !this.localSaveWriter.isFull))
      return true;
    this.uploads.raiseAboveServerVersion();
    return this.userData.synchronize2(sync);
  }

  /**
   * Called when another browser tab has written the local save. Requests the save from the server. If the request
   * succeeds, this tab still has the session and continues to write. Otherwise it stops saving.
   */
  private async checkWhoPlays(): Promise<void> {
    if (this.hasStoppedSaving || this.isCheckingOwner) return;
    this.isCheckingOwner = true;
    try {
      await PlayerManager.server?.fetchSave();
      this.userData.reclaimLocalSave();
    } catch (error) {
      Logger.info('Another page uses the session.', error);
      if (!this.hasStoppedSaving) this.stopForOtherSave();
    } finally {
      this.isCheckingOwner = false;
    }
  }

  private stopForOtherSave(): void {
    this.hasStoppedSaving = true;
    saveReplaced.emit();
  }

  private saveStep({ forced }: { forced: boolean }): void {
    if (this.hasStoppedSaving) return;
    const sync = this.userData.getSyncData();
    if (!forced && !sync.dirty) {
      Logger.info('Clean data, no need to sync.');
      return;
    }
    Logger.info('Dirty sync user data.');
    this.uploads.raiseVersion();
    this.localSaveWriter.recordResult(this.userData.synchronize2(sync));
    if (forced) void this.syncUserDataToCloud();
    else void Promise.resolve().then(() => this.syncUserDataToCloud());
  }

  /** Uploads what has changed. If an upload is running, the changes are sent after it has succeeded. */
  private async syncUserDataToCloud(): Promise<void> {
    const { server } = PlayerManager;
    if (!server || this.hasStoppedSaving) return;
    if (this.busy) {
      this.hasWaitingChanges = true;
      return;
    }
    this.busy = true;
    try {
      const outcome = await server.uploadSave((request) => this.fillUpload(request), this.localSaveWriter.isFull);
      this.refusals.handleOutcome(outcome);
      if (this.hasWaitingChanges && outcome.succeeded) PlayerManager.sync();
    } finally {
      this.busy = false;
      this.hasWaitingChanges = false;
    }
  }

  private fillUpload(request: UploadRequest, more: Partial<pb.NcUserSaveData> = {}): UploadInfos {
    const { uploads } = PlayerManager.getSavingManager();
    const infos = uploads.createInfos(PlayerManager.userDataSnapshotMd5);
    Object.assign(request.rawData as object, uploads.createMessage(infos, request), more);
    return infos;
  }

  private resolveServerSave(reply: pb.NsUserData, announce: boolean, isRefused: boolean): void {
    const { uploads, userData } = this;
    const served = { ...describeServerSave(reply), serverChanges: uploads.serverChangesIn(reply) };
    const own = {
      version: userData.version,
      knownServerVersion: uploads.knownServerVersion,
      hasUnsentPlay: unsentPlay.exists,
    };
    const verdict = chooseSave(own, served, isRefused);
    Logger.info(`This device has save ${userData.version}, the server has save ${reply.version}. Used: ${verdict}.`);
    if (verdict === 'both') {
      PlayerManager.takeAnsweredSave(reply, announce);
      // The server does not have the latest changes of this device yet.
      PlayerManager.sync();
    } else if (verdict === 'own') {
      uploads.dropServerChanges(served);
      // If the server has just refused this save, it would refuse it again.
      if (!isRefused) this.sendMissing(reply);
    } else if (served.origin === 'unknown') {
      userData.override(reply, true);
      PlayerManager.updateLatestUserData(reply, announce);
    }
    // The server save cannot be merged into the running game, so the game must restart.
    else this.stopForOtherSave();
  }

  /**
   * Uploads what the server lacks. If the server has an unexpected version, for example after a loss of data, this is
   * the whole save.
   */
  private sendMissing(reply: pb.NsUserData): void {
    if (reply.version === this.lastUpedUserDataVersion) {
      PlayerManager.sync();
      return;
    }
    this.uploads.resendAllParts();
    PlayerManager.forceSync();
  }

  private mergeLogin(): void {
    const state = PlayerManager.userDataState;
    const account = state?.player?.userInfo;
    PlayerManager.gameConfigMd5 = state?.gameEexcelConfig?.configDataSnapshotMd5 ?? '';
    PlayerManager.userDataSnapshotMd5 = state?.player?.userDataSnapshotMd5 ?? '';
    const { latestUserData: served } = PlayerManager;
    const hasReplaced = served ? this.mergeServerSave(served, account?.uid) : false;
    this.uploads.markLoadedVersionSent();
    this.updateUserInfo(account);
    if (PlayerManager.userType !== undefined) this.userData.playerData.userType = PlayerManager.userType;
    // If the storage has rejected the new save, deletes the old save. Its version may be higher, so it could be used
    // again at the next start.
    if (!this.userData.synchronize() && hasReplaced) this.userData.delete();
    this.userData.takeAndUpdateSnapshot();
  }

  /** Returns true if the server save has replaced the local one. */
  private mergeServerSave(save: pb.NsUserData, userId: string | undefined): boolean {
    const restored = userId !== undefined && this.userData.restoreSetAsideSave(userId, save.version ?? 0);
    const isOtherUser = userId !== undefined && userId !== this.userData.userId;
    const isForced = !restored && (isOtherUser || this.userData.wasLocalSaveUnreadable);
    const hasReplaced = this.userData.override(save, isForced);
    const served = describeServerSave(save);
    if (hasReplaced) this.userData.playerData.grantVersion = served.version;
    else this.uploads.dropServerChanges(served);
    this.hasLostProgress = hasReplaced && !isForced && served.origin === 'elsewhere' && unsentPlay.exists;
    if (hasReplaced) unsentPlay.markSent();
    return hasReplaced;
  }

  /** Resets the game of a new player, and of a player who has left during the first tutorial. */
  private checkNovice(): void {
    const { playerData } = this.userData;
    if (playerData.isNew) {
      playerData.checkNovice = true;
      playerData.noviceGuideOver = false;
    }
    if (!hasRookieGuide.ask()) playerData.noviceGuideOver = true;
    if (!playerData.checkNovice) return;
    if (playerData.noviceGuideOver && !playerData.isNew) playerData.finishGuides.add(ROOKIE_CHECKER);
    else this.userData.resetCauseNotFinishNoviceGuide();
  }

  private onGuideEnd(): void {
    if (!isInRookieChecker.ask()) return;
    rookieGuideEnded.emit();
    this.userData.playerData.noviceGuideOver = true;
    PlayerManager.forceSync();
  }

  private onRoomState(state: SingleRoomState, old: SingleRoomState | undefined): void {
    const cards = state.player?.storeCardList;
    if (cards?.length && JSON.stringify(cards) !== JSON.stringify(old?.player?.storeCardList))
      storeCardsChanged.emit(cards);
    const config = state.gameEexcelConfig?.configDataSnapshotMd5;
    const isNewConfig = config && config !== old?.gameEexcelConfig?.configDataSnapshotMd5;
    if (isNewConfig && config !== PlayerManager.gameConfigMd5) void this.requestLatestConfig(config);
  }
}

services.save = PlayerManager;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.USER_DATA_UPDATE]: undefined;
    [EventName.CONFIG_DATA_UPDATE]: undefined;
  }
}
