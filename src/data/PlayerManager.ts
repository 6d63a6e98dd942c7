import { Operation } from '#framework/async/Operation';
import { PromiseError } from '#framework/async/PromiseError';
import { RunLoop } from '#framework/async/RunLoop';
import { BaseManager } from '#framework/classes/BaseManager';
import { manager } from '#framework/classes/decorators';
import { EventName, UserType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { services, type UploadRequest } from '#net/ports';
import type { SingleRoomState } from '#net/SingleRoomState';
import { ExceptionCode, toSocketError } from '#net/SocketDefines';
import { storedAccount } from '#net/StoredAccount';
import type * as pb from '#schema/pb';
import { finishFirstTutorial, resetUnlessTutorialFinished } from './firstTutorial';
import type { LoginRecord } from './parts/UserPlayerDataModel';
import type { UserResDataModel } from './parts/UserResDataModel';
import { reloadTables } from './reloadTables';
import { saveUploaded, storeCardsChanged } from './saveMoments';
import { PendingRequests } from './sync/PendingRequests';
import { SaveConflicts } from './sync/SaveConflicts';
import type { SaveServer } from './sync/SaveServer';
import { SaveSync } from './sync/SaveSync';
import { serverLink } from './sync/serverLink';
import type { UploadInfos } from './sync/UploadInfos';
import { UserDataModel } from './UserDataModel';

const SAVE_OPERATION = 'sync_user_data';
const FETCH_TRIES = 3;

/**
 * Owns the player's save and account, and offers them to the rest of the game.
 *
 * Features change the save through `PlayerManager.instance.userData` and then call `sync` or `forceSync`. `SaveSync`
 * writes and uploads the save, and `SaveConflicts` handles other saves of the same player. README.md explains the
 * version numbers.
 */
@manager('PlayerManager')
export class PlayerManager extends BaseManager {
  /** Connection to the server. If it is undefined, the save stays on this device. */
  static server: SaveServer | undefined = serverLink;
  /** Type of account, such as guest. Set by the login. */
  static userType: UserType | undefined;
  static userDataState: SingleRoomState | undefined;
  /** The last save that the server has sent at the login or in a response. */
  static latestUserData: pb.NsUserData | undefined;
  /** Digest of the config tables that the game uses. */
  static gameConfigMd5 = '';
  /** Running requests that may change the save. While there are any, `sync` and `forceSync` do nothing. */
  static readonly requests = new PendingRequests();
  private static digest = '';
  private static comparison: Promise<boolean> | undefined;

  userData = new UserDataModel();
  /**
   * True if progress on this device was replaced by the save of another device, and the player has not been told yet.
   */
  hasLostProgress = false;
  private readonly saving = new SaveSync(this.userData, PlayerManager, () => !this.isLostWithPage);
  private readonly conflicts = new SaveConflicts(this.userData, this.saving, PlayerManager);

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

  get userResData(): UserResDataModel {
    return this.userData.resData;
  }

  get isBusy(): boolean {
    return this.saving.isUploading;
  }

  get isSavingStopped(): boolean {
    return this.saving.isStopped;
  }

  get lastUpedUserDataVersion(): number | undefined {
    return this.saving.uploads.lastUpedUserDataVersion;
  }

  // Saving

  /**
   * Writes the local save and uploads the changes, soon after this call. If `sync` is called several times until then,
   * it saves only once.
   */
  static sync(): void {
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.enqueue(
      Operation.operationWith(SAVE_OPERATION, () => {
        if (!PlayerManager.requesting) PlayerManager.instance?.saving.writeAndUpload({ forced: false });
      }),
    );
  }

  /** Writes the local save immediately, and starts an upload if none is running. */
  static forceSync(): void {
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.clear();
    PlayerManager.instance?.saving.writeAndUpload({ forced: true });
  }

  /**
   * Uploads the save. Await this before a request that needs the latest save on the server. Returns false if the server
   * has not accepted everything.
   */
  static async upload(): Promise<boolean> {
    return PlayerManager.instance?.saving.upload() ?? false;
  }

  /**
   * Writes the local save if it has changed, without an upload. Returns false if the game has stopped saving. Then don't
   * send requests that may change the save.
   *
   * An unchanged save keeps its version, because a save with a higher version would win over progress from another
   * device.
   */
  static synchronizeUserData(): boolean {
    return PlayerManager.instance?.saving.writeIfChanged() ?? false;
  }

  /** Stops saving until the game restarts. */
  static stopSaving(): void {
    const manager = PlayerManager.instance;
    if (manager) manager.saving.isStopped = true;
  }

  /** Adds the save to a request, as `saveData` of its message. Called directly before the request is sent. */
  static signRequestWithUploadUserData(message: unknown, request: UploadRequest): UploadInfos {
    const manager = PlayerManager.instance;
    if (!manager) throw new Error('The request needs the save, but PlayerManager does not exist yet.');
    return manager.saving.addSaveTo(message, request);
  }

  /**
   * Called once after each request that includes the save or can change it. `infos` is undefined if the request has not
   * included the save. `succeeded` is true only if the server has accepted both the request and the save in it.
   */
  static onUserDataUploadComplete(infos: UploadInfos | undefined, succeeded: boolean): void {
    PlayerManager.instance?.saving.uploads.complete(infos, succeeded);
    saveUploaded.emit(succeeded ? infos?.version : undefined);
  }

  // Saves from the server

  /**
   * Fetches the server save, and adds its changes to the current save if there is one. Does not upload the result. Returns
   * false if the game has known this server save before. During a fetch, returns its promise instead of a second fetch.
   */
  static requestLatestUserData(announce = false): Promise<boolean> {
    PlayerManager.comparison ??= PlayerManager.fetchAndCompare(announce).finally(() => {
      PlayerManager.comparison = undefined;
    });
    return PlayerManager.comparison;
  }

  /** Like `requestLatestUserData`, but tries up to three times. */
  static async queryLatestUserData(announce = false): Promise<void> {
    let code: number | undefined;
    for (let attempt = 1; attempt <= FETCH_TRIES; attempt++) {
      try {
        await PlayerManager.requestLatestUserData(announce);
        return;
      } catch (error) {
        Logger.error('[SocketLoginTask] queryLatestUserData error:', error);
        ({ code } = toSocketError(error, ExceptionCode.NONE));
      }
    }
    throw PromiseError.errorWith('query latest user data failed.', code);
  }

  /**
   * Call this before each request with the save. After a failed upload it is unknown which save the server has. Then this
   * fetches the server save, because the next upload must be based on it. Returns true if the server has received that
   * upload, and has changed it. Rejects if there is no response.
   */
  static async settleLastUpload(): Promise<boolean> {
    const manager = PlayerManager.instance;
    if (!manager?.saving.uploads.isUnsettled) return false;
    await PlayerManager.requestLatestUserData(true);
    return manager.conflicts.hasServerChanges;
  }

  private static async fetchAndCompare(announce: boolean): Promise<boolean> {
    const last = PlayerManager.instance?.saving.uploads.copies.newest;
    const reply = await PlayerManager.server?.fetchSave();
    if (!reply) return false;
    PlayerManager.latestUserData = reply;
    // Read after the request, because the game may have created its manager in the meantime.
    const manager = PlayerManager.instance;
    if (!manager) return true;
    // An upload was sent during this request, so the fetched save may be outdated. Fetches it again.
    if (manager.saving.uploads.copies.newest !== last) return PlayerManager.fetchAndCompare(announce);
    return manager.conflicts.resolve(reply, announce);
  }

  /**
   * Applies the save in a response. At the start of the game there is no current save yet, and `mergeLogin` applies it
   * later.
   */
  static updateLatestUserData(reply: pb.NsUserData, announce: boolean): void {
    PlayerManager.latestUserData = reply;
    PlayerManager.instance?.conflicts.applyResponse(reply, announce);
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

  /** See `SaveUploads.applyServerAmounts`. */
  applyServerAmounts(version: number, apply: (sent: pb.UserData | undefined, live: pb.UserData) => void): void {
    this.saving.uploads.applyServerAmounts(version, apply);
  }

  // Start and end of the game

  override onInit(): void {
    this.userData.requestSave = () => PlayerManager.sync();
    this.userData.onReplaced = () => void this.conflicts.checkSession();
    this.mergeLogin();
    resetUnlessTutorialFinished(this.userData);
    EventManager.instance?.addListener(EventName.UP_LEVEL, () => PlayerManager.sync());
    EventManager.instance?.addListener(EventName.GUIDE_END, this.onGuideEnd, this);
    this.saving.startWriting();
  }

  override onDestroy(): void {
    this.saving.stopWriting();
  }

  /** Writes the local save at once, because the device may end a game in the background. */
  override onAppEnterBackground(): void {
    this.saving.writeIfChanged();
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.clear();
    void this.saving.uploadChanges();
  }

  private mergeLogin(): void {
    const state = PlayerManager.userDataState;
    const account = state?.player?.userInfo;
    PlayerManager.gameConfigMd5 = state?.gameEexcelConfig?.configDataSnapshotMd5 ?? '';
    PlayerManager.userDataSnapshotMd5 = state?.player?.userDataSnapshotMd5 ?? '';
    const { latestUserData: serverSave } = PlayerManager;
    this.hasLostProgress = serverSave !== undefined && this.conflicts.mergeAtStart(serverSave, account?.uid);
    this.saving.uploads.markLoadedVersionSent();
    this.updateUserInfo(account);
    // A login that only continues a session may not know the type.
    if (PlayerManager.userType) this.userData.playerData.userType = PlayerManager.userType;
    this.userData.synchronize();
    this.userData.takeAndUpdateSnapshot();
  }

  private onGuideEnd(): void {
    if (finishFirstTutorial(this.userData)) PlayerManager.forceSync();
  }

  // Account

  /**
   * Call this after a login during the game. Throws an error if it belongs to another account, because the save must not
   * be uploaded to that account.
   */
  static updateUserInfo(record: LoginRecord): void {
    const manager = PlayerManager.instance;
    if (!manager) return;
    const { playerData } = manager.userData;
    if (record.uid !== playerData.userId) throw new Error('The login belongs to another account.');
    playerData.updatePlayerData(record);
    // Without a new token, the current one stays. It can be newer than that of the save, after an automatic login.
    if (!record.token) return;
    const { userId: uid, userToken: token, userType } = playerData;
    PlayerManager.server?.setAccount(uid, token);
    storedAccount.write({ uid, token, userType });
  }

  updateUserInfo(record: LoginRecord | undefined): void {
    if (!record) return;
    const { playerData } = this.userData;
    playerData.updatePlayerData(record);
    PlayerManager.server?.setAccount(playerData.userId, playerData.userToken);
  }

  /**
   * True if the player is a guest who loses the account when the game closes, because the account is not stored
   * permanently.
   */
  get isLostWithPage(): boolean {
    return this.userData.playerData.userType === UserType.Guest && !storedAccount.isPersistent;
  }

  /** Resets the progress on this device, and uploads the result. The account stays. */
  resetData(): void {
    this.saving.uploads.resendAllParts();
    this.userData.clearData();
    PlayerManager.forceSync();
  }

  /**
   * Deletes everything in the save except the account, on the server and on this device. If the upload fails, restores
   * everything and returns false.
   */
  async deleteData(): Promise<boolean> {
    const { userData } = this.userData.getSyncData();
    return this.saving.uploadAndStop(
      () => this.userData.deleteAllData(),
      () => {
        this.userData.override({ version: this.userData.version + 1, data: userData }, true);
        // Overwrites the empty save if it is already stored on this device. The next automatic save would not do this
        // if the game has stopped saving in the meantime.
        this.userData.synchronize();
      },
    );
  }

  /**
   * Uploads the whole save and then stops saving, for example when the player logs out. If the upload fails, returns
   * false and continues to save.
   */
  leave(): Promise<boolean> {
    return this.saving.uploadAndStop();
  }

  // State of the server room

  /** Called when data of the server room has arrived, such as the player's special cards. */
  static updateUserDataState(state: SingleRoomState): void {
    const old = PlayerManager.userDataState;
    PlayerManager.userDataState = state;
    PlayerManager.instance?.onRoomState(state, old);
  }

  async requestLatestConfig(digest: string): Promise<void> {
    if (await reloadTables(PlayerManager.server)) PlayerManager.gameConfigMd5 = digest;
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
