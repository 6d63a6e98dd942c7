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
 * Owns the player's save: decides when it is written and uploaded, and takes the server's corrections. Features reach
 * the save through `PlayerManager.instance.userData` and ask with `sync` and `forceSync` for it to be kept.
 *
 * The version rises with every save step and before every request that the server grants. An upload never carries a
 * version that the server already has. Which save counts where it meets one of the server says `chooseSave` alone.
 */
@manager('PlayerManager')
export class PlayerManager extends BaseManager {
  /** The way to the server; without one the save stays on this device. */
  static server: SaveServer | undefined = serverLink;
  /** The kind of account that the login has found. */
  static userType: UserType | undefined;
  static userDataState: SingleRoomState | undefined;
  /** The last save fetched from the server. */
  static latestUserData: pb.NsUserData | undefined;
  static gameConfigMd5 = '';
  /** Held while the server decides about a request: no other save may pass it. */
  static readonly requests = new PendingRequests();
  private static digest = '';

  userData = new UserDataModel();
  /** What was played here without a connection has given way to another device's save, and the player is to be told. */
  hasLostProgress = false;
  private readonly uploads = new SaveUploads(this.userData);
  private readonly refusals = new SaveRefusals();
  private readonly localSaveWriter = new LocalSaveWriter(
    () => this.writeChanges(),
    () => PlayerManager.sync(),
    () => !this.isLostWithPage,
  );
  private busy = false;
  /** A save step found an upload on its way. */
  private hasWaitingChanges = false;
  private hasStoppedSaving = false;
  private isCheckingOwner = false;

  /** Nothing until the login is done, which asks already. */
  static get instance(): PlayerManager | undefined {
    return Entry.findManager(PlayerManager);
  }

  static get requesting(): boolean {
    return PlayerManager.requests.isAnyPending;
  }

  /** Digest of the save that the server is believed to hold. */
  static get userDataSnapshotMd5(): string {
    return PlayerManager.digest;
  }

  static set userDataSnapshotMd5(digest: string) {
    if (digest !== PlayerManager.digest) Logger.warn(`userDataSnapshotMd5 changed -> ${digest}`);
    PlayerManager.digest = digest;
  }

  /** Saves at the next turn of the run loop, once however often it is asked. */
  static sync(): void {
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.enqueue(
      Operation.operationWith(SAVE_OPERATION, () => {
        if (!PlayerManager.requesting) PlayerManager.instance?.saveStep({ forced: false });
      }),
    );
  }

  /** Saves and uploads now. */
  static forceSync(): void {
    if (PlayerManager.requesting) return;
    RunLoop.serialQueue.clear();
    PlayerManager.instance?.saveStep({ forced: true });
  }

  /** For who asks next what the server has read in the save. False: it has not got all that was played until now. */
  static async upload(): Promise<boolean> {
    const { instance: manager, server } = PlayerManager;
    if (!manager || !server || !PlayerManager.writeLocalSave()) return false;
    const outcome = await server.uploadSave((request) => manager.fillUpload(request));
    manager.refusals.handleOutcome(outcome);
    return outcome.succeeded;
  }

  /** A new version, kept on this device, for changes that must not be lost. False: nothing is saved any more. */
  static synchronizeUserData(): boolean {
    const manager = PlayerManager.instance;
    if (!manager || manager.hasStoppedSaving) return false;
    manager.uploads.raiseVersion();
    manager.userData.synchronize();
    return true;
  }

  /**
   * Before each request that the server grants. A save that has not changed gets its new version only as it leaves: else it
   * would win over what is played elsewhere. False: don't send.
   */
  static writeLocalSave(): boolean {
    const manager = PlayerManager.instance;
    if (!manager || manager.hasStoppedSaving) return false;
    manager.writeLocalSave();
    return true;
  }

  /** The default way to take the save along: fills `saveData` of the message just before its request leaves. */
  static signRequestWithUploadUserData(message: unknown, request: UploadRequest): UploadInfos {
    const { uploads } = PlayerManager.getSavingManager();
    const infos = uploads.createInfos(PlayerManager.userDataSnapshotMd5);
    Object.assign(message as object, { saveData: uploads.createMessage(infos, request) });
    return infos;
  }

  /** The one outcome of an upload: accepted only when the request and the save in it both were. */
  static onUserDataUploadComplete(infos: UploadInfos, succeeded: boolean): void {
    PlayerManager.instance?.uploads.complete(infos, succeeded);
    saveUploaded.emit();
  }

  /** The server called our state invalid. */
  static requestLatestUserData(announce = false): Promise<void> {
    return PlayerManager.compareWithServerSave(announce, true);
  }

  /** After a login or a reconnect. */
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

  /** Keeps a save of the server and lays its parts over the live one; before there is a live one, start-up merges it. */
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
   * The server has changed the save that it got last: what the player has done since then stays. After a reconnect the
   * same change comes by two roads, with the save that was asked for and with the answer to the request that waited.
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

  /** Every new state of the room; what changed against the last one is acted on. */
  static updateUserDataState(state: SingleRoomState): void {
    const old = PlayerManager.userDataState;
    PlayerManager.userDataState = state;
    PlayerManager.instance?.onRoomState(state, old);
  }

  static updateUserInfo(record: LoginRecord | undefined): void {
    PlayerManager.instance?.updateUserInfo(record);
  }

  /** Another tab or device has taken the seat: its save is the newer one, so this one stays silent until a restart. */
  static stopSaving(): void {
    const manager = PlayerManager.instance;
    if (manager) manager.hasStoppedSaving = true;
  }

  private static async compareWithServerSave(announce: boolean, isRefused: boolean): Promise<void> {
    const manager = PlayerManager.instance;
    const last = manager?.uploads.lastUpload;
    const reply = await PlayerManager.server?.fetchSave();
    if (!reply) return;
    if (!manager) PlayerManager.updateLatestUserData(reply, announce);
    // Something has gone up meanwhile, and the server has gone on from that: this one may hold what it took back then.
    else if (manager.uploads.lastUpload !== last) await PlayerManager.compareWithServerSave(announce, isRefused);
    else manager.resolveServerSave(reply, announce, isRefused);
  }

  private static getSavingManager(): PlayerManager {
    const manager = PlayerManager.instance;
    if (!manager) throw new Error('There is no save to send along: PlayerManager has not been created yet.');
    if (manager.hasStoppedSaving) throw new Error('There is no save to send along: this page has fallen silent.');
    return manager;
  }

  get userResData(): UserResDataModel {
    return this.userData.resData;
  }

  /** The browser keeps nothing: a guest's account ends with this page, and with it all that he has. */
  get isLostWithPage(): boolean {
    return this.userData.playerData.userType === UserType.Guest && !storedAccount.isPersistent;
  }

  get isBusy(): boolean {
    return this.busy;
  }

  /** Nothing is saved any more until a restart. */
  get isSavingStopped(): boolean {
    return this.hasStoppedSaving;
  }

  get lastUpedUserDataVersion(): number | undefined {
    return this.uploads.lastUpedUserDataVersion;
  }

  /**
   * Takes the amounts that the server has stated for what it was sent last, unless its save has brought them before.
   * `apply` gets that save and the live one, since play and clock go on.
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

  /** The last chance before the machine may end the game: the copy is written in this very call. */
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

  /** Everything but the account starts afresh, here and at the server. */
  resetData(): void {
    this.uploads.resendAllParts();
    this.userData.clearData();
    PlayerManager.forceSync();
  }

  /** Deletes all that the player has, at the server first of all. False: it was not done, and everything is as before. */
  async deleteData(): Promise<boolean> {
    const { userData } = this.userData.getSyncData();
    return this.uploadAndStop(
      () => this.userData.forgetPlayer(),
      () => {
        this.userData.override({ version: this.userData.version + 1, data: userData }, true);
        // The empty save lies on this device by now, and a page that has fallen silent meanwhile writes no other.
        this.userData.synchronize();
      },
      { forgetsAll: true },
    );
  }

  /** Brings the whole save to the server before the player leaves this device. False: it did not arrive. */
  leave(): Promise<boolean> {
    return this.uploadAndStop();
  }

  /** Nothing is saved behind an upload that the server has taken. */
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

  /** Without an upload. False when there was no room for it. */
  private writeChanges(): boolean {
    const sync = this.userData.getSyncData();
    if (this.hasStoppedSaving || (!this.userData.hasUnwrittenChanges(sync) && !this.localSaveWriter.isFull))
      return true;
    this.uploads.raiseAboveServerVersion();
    return this.userData.synchronize2(sync);
  }

  /**
   * Another page has written the copy. Whoever has the seat plays: a page can lose it while it still loads, and write all
   * the same. Until the server has answered nothing is written here.
   */
  private async checkWhoPlays(): Promise<void> {
    if (this.hasStoppedSaving || this.isCheckingOwner) return;
    this.isCheckingOwner = true;
    try {
      await PlayerManager.server?.fetchSave();
      this.userData.reclaimLocalSave();
    } catch (error) {
      Logger.info('Another page plays on.', error);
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

  /** One upload at a time; what changes meanwhile goes with the next. */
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
    Logger.info(`Of the saves ${userData.version} and ${reply.version} of the server counts: ${verdict}.`);
    if (verdict === 'both') {
      PlayerManager.takeAnsweredSave(reply, announce);
      // What was played since lies on this device alone.
      PlayerManager.sync();
    } else if (verdict === 'own') {
      uploads.dropServerChanges(served);
      // Sent again at once, it would be refused again.
      if (!isRefused) this.sendMissing(reply);
    } else if (served.origin === 'unknown') {
      userData.override(reply, true);
      PlayerManager.updateLatestUserData(reply, announce);
    }
    // Laid over this one it would be a mixture, so it comes with a fresh start.
    else this.stopForOtherSave();
  }

  /** Whatever the server lacks, also after it lost some of its data, goes up again. */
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
    // The copy that a full device still holds may count more steps: it must not win the next time.
    if (!this.userData.synchronize() && hasReplaced) this.userData.delete();
    this.userData.takeAndUpdateSnapshot();
  }

  /** True when the server's save has taken the place of the one that was here. */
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

  /** A rookie who left during the guide begins it anew, and with it the game. */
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
