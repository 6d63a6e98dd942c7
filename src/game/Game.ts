/*
 * Leads the start of the game from the first requests to the first page. `prepare` loads tables
 * and texts and logs in, which fills `loginRspContext`. The later steps read the login's data from
 * there, so they need a finished `prepare`. `startGameLogic` then runs the migration of the room,
 * and `afterMigrateRoom` goes on with either the story or the room and its puzzle. Slow downloads
 * begin early in the background, and the step that needs their result waits for them or repeats
 * them.
 */
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { startGuide } from '#common/guides';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { rookieGuideEnded } from '#data/saveMoments';
import { unsentPlay } from '#data/sync/unsentPlay';
import { inspection } from '#engine/inspection';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { downloadPart } from '#framework/assets/downloadPart';
import type { Context } from '#framework/async/Context';
import { PromiseError } from '#framework/async/PromiseError';
import type { Task } from '#framework/async/Task';
import { WorkflowKit } from '#framework/async/WorkflowKit';
import { waitAtMost } from '#framework/async/waitAtMost';
import type { IGame } from '#framework/boot/IGame';
import { runWithRetryPrompt } from '#framework/boot/runWithRetryPrompt';
import { StartRefusal } from '#framework/boot/StartRefusal';
import { main } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import {
  CustomManagerNames,
  FeatureControllerNames,
  FeatureViewControllerNames,
  FrontControllerNames,
} from '#framework/classes/rosters';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ReduceTrackEventNames } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { BaseURLs, SocketURLs } from '#framework/constants/ServerURLs';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { AudioManager } from '#framework/sound/AudioManager';
import { TimeRecorder } from '#framework/time/TimeRecorder';
import { GameUtils, nextFramePromise } from '#framework/utils/GameUtils';
import { MainScene } from '#launcher/MainScene';
import { addBuildParameters } from '#net/addBuildParameters';
import { NetworkManager } from '#net/NetworkManager';
import { ServerConfigManager } from '#net/ServerConfigManager';
import type { AccountRecord } from '#net/SingleRoomState';
import { Socket } from '#net/Socket';
import { SocketConfig } from '#net/SocketConfig';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { AntiAddictionFlow } from '#platform/AntiAddictionFlow';
import { SDKManager } from '#platform/SDKManager';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { RoomPuzzleStep } from '#rooms/puzzle/RoomPuzzleDefines';
import { FeatureLoader } from './FeatureLoader';
import { features, laterNames } from './generated/features';
import { loadTexts } from './loadTexts';
import { applyPayTag, applyServerSwitches } from './loginSwitches';
import { RankAwards } from './rankAwards';
import { StartReports } from './StartReports';
import { starsForPuzzles } from './starsForPuzzles';
import { startModule } from './startModule';
import { currentRoom, inCupModule } from './tasks/currentModule';
import { LoadConfigTask } from './tasks/LoadConfigTask';
import { LoadMergeAtlasTask } from './tasks/LoadMergeAtlasTask';
import { LoadRoomTask } from './tasks/LoadRoomTask';
import { LoadViewTask } from './tasks/LoadViewTask';
import { LoginNoticeViewTask } from './tasks/LoginNoticeViewTask';
import { MigrateRoomTask } from './tasks/MigrateRoomTask';
import { PreloadRemoteTask } from './tasks/PreloadRemoteTask';
import { RealNameTask } from './tasks/RealNameTask';
import { ShowShellTask } from './tasks/ShowShellTask';

/**
 * `runPipeline` finds a pipeline by its name and removes it afterwards, so the same name can be
 * used again for a retry.
 */
const PREPARE_PIPELINE = 'game_prepare';
const ENTER_PIPELINE = 'game_enter';
/** Longest time that `showViews` waits for the furniture of the current room. */
const MAX_FURNITURE_SECONDS = 5;
/** Longest time that `loadFeatures` waits until the downloads of all files of the room have started. */
const MAX_FURNITURE_LIST_SECONDS = 3;

/** Leads the player from the loading screen to the first page of the game. */
@registerClass('Game')
@main('Game')
export class Game implements IGame {
  /** Data of the last login. */
  loginRspContext: Context | undefined;
  /**
   * Kept as a field because `checkRealName` may log in a second time with the same task.
   */
  private loginTask: SocketLoginTask | undefined;
  private readonly features = new FeatureLoader(features);
  private readonly rankAwards = new RankAwards();
  private readonly reports = new StartReports();

  /**
   * `loadAhead` and `prepare` call the same shared function, so the tables are downloaded once
   * even if both ask for them.
   */
  private readonly loadTables = shareLoad(() =>
    downloadPart(() =>
      ClientConfigManager.loadBytes(async (path) => {
        const file = await assetsManager().loadBytesAsync(path);
        // The file is needed only once. A retry loads it again.
        assetsManager().releaseAsset(path, 'bytes');
        return file.buffer();
      }),
    ),
  );
  private readonly loadTexts = shareLoad(() => loadTexts((path) => assetsManager().loadJsonAsync(path)));

  /**
   * Starts to load the tables and texts early. Ignores errors, because `prepare` repeats failed loads and reports their
   * errors.
   */
  loadAhead(): void {
    for (const load of [this.loadTables, this.loadTexts]) load().catch(() => undefined);
  }

  /**
   * Starts downloads that are needed only after the login. The tasks for views and atlas appear
   * again in `preloadGameNeedResources`, which waits for them.
   */
  private fetchAhead(): void {
    LoadMergeAtlasTask.loadAhead();
    LoadViewTask.loadAhead();
    this.features.loadAhead();
  }

  frontControllerNames = (): readonly string[] => FrontControllerNames;
  customManagerNames = (): readonly string[] => CustomManagerNames;
  controllerNames = (): readonly string[] => FeatureControllerNames;
  viewControllerNames = (): readonly string[] => FeatureViewControllerNames;
  laterNames = (): readonly string[] => laterNames;

  /** True if this start of the game shows the opening story. False before the login. */
  get showStory(): boolean {
    return (
      this.loginRspContext !== undefined &&
      !this.hasWatchedStory &&
      Entry.getController('StoryViewController') !== undefined
    );
  }

  private get hasWatchedStory(): boolean {
    // A missing value counts as not watched. Before the login this is therefore false, which is
    // why `showStory` also checks that there is a login.
    return this.loginData<boolean>(SocketLoginTask.UserWatchStoryKey) === true;
  }

  /** Value of `hasUnfinishedPuzzle` for the player's own room, but always false in a cup. */
  get hasUnfinishedRoomPuzzle(): boolean {
    return !inCupModule() && Entry.getController('RoomViewController')?.hasUnfinishedPuzzle === true;
  }

  get shouldPlayMusic(): boolean {
    // The story and an unfinished puzzle both begin without the usual music. `afterShowViews`
    // starts it later in any case.
    return !this.showStory && !this.hasUnfinishedRoomPuzzle;
  }

  rootViewController(): string {
    // The story comes first, even if the player is in a cup.
    if (this.showStory) return 'StoryViewController';
    return inCupModule() ? 'CupRoomViewController' : 'RoomViewController';
  }

  async prepare(): Promise<void> {
    Logger.info('Game prepare.');
    MainScene.onGameStart();
    BoardFuncHelper.init();
    // Sets the server addresses before the first request below.
    this.configureSession();
    this.loginTask = new SocketLoginTask();
    await TimeRecorder.promiseTaken(() => ServerConfigManager.requestServerConfig(), 'Request Server Config');
    this.reports.reportStep('agree_privacy');
    await TimeRecorder.promiseTaken(
      () => Entry.getController('PrivacyViewController')?.waitForNext() ?? Promise.resolve(),
      'Try Agree Privacy',
    );
    // Tracking must not start before the wait for the privacy page has ended.
    SDKManager.startTracking();
    this.reports.reportStep('load_config');
    await TimeRecorder.promiseTaken(this.loadTables, 'Load Config');
    this.reports.reportStep('load_i18n');
    await TimeRecorder.promiseTaken(this.loadTexts, 'Load i18n');
    this.reports.reportStep('user_login');
    // Not awaited yet, so that the other downloads can begin while the login is still running.
    const login = TimeRecorder.promiseTaken(() => this.login(), 'Prepare WF');
    // One frame later, so that the login's request is sent first. Browsers send only a few requests at once.
    void nextFramePromise(() => this.fetchAhead());
    await login;
    // Needs the player's data from the login and may log in again. The story is checked after it,
    // so that the check sees the latest login.
    await TimeRecorder.promiseTaken(() => this.checkRealName(), 'Real Name');
    if (this.showStory) void preload('remote/-story/audio');
  }

  loadFeatures = async (): Promise<unknown> => {
    // The save on this device may be newer than the save from the login, and the player may be in another room. Then
    // that room is loaded instead.
    const room = this.hasWatchedStory ? LoadRoomTask.loadAhead(RoomConfigController.curRoomId) : undefined;
    return Promise.all([
      this.features.loadNeeded(),
      waitAtMost(MAX_FURNITURE_LIST_SECONDS, 'The list of the furniture', room),
    ]);
  };

  simulateSafeArea(): void {
    Entry.getManager(AssetsManager)
      ?.loadPrefabAsync('remote/test/safearea_simulator')
      .then((prefab) => import('#engine/prefab/instantiate').then(({ instantiate }) => instantiate(prefab)))
      .then((node) => Entry.instance?.viewContainerForLayer(ViewLayer.Supreme).addChild(node))
      .catch((error: unknown) => Logger.info('The prefab of the simulated notch could not be loaded.', error));
  }

  async onLoadRootViewStart(): Promise<void> {
    this.reports.reportStep('load_root_view');
    this.reports.recordLastReset();
    // The switches and the pay tag from the login are applied before `startModule` runs.
    applyServerSwitches(this.loginData(SocketLoginTask.VersionConfigKey));
    this.rankAwards.start((key) => this.loginData(key));
    applyPayTag(this.loginData(SocketLoginTask.UseRechargeAmountKey));
    // Not awaited, so the progress bar moves while the module starts.
    void MainScene.showLoadingAnimationTo(6, 92);
    await startModule();
    if (this.shouldPlayMusic) this.playMusic();
  }

  startGameLogic(): void {
    Logger.info('Start game logic.');
    inspection.provide('started', () => true);
    this.features.startChecks(this);
    const { Analytics } = SDKManager;
    Analytics.needTrackCheckers.push(
      (name) =>
        !ReduceTrackEventNames.includes(name) ||
        PlayerManager.instance?.userData.playerData.needTrackEvent === true ||
        GameUtils.isTest(),
    );
    // Runs at the end of the tutorial. Players without a tutorial reach the same method through
    // `continueWithoutTutorial`.
    rookieGuideEnded.attach('Game', () => this.afterRookieGuideEnd());
    Entry.getManager(AssetsManager)?.deleteObsoleteBundleCachesSoftly();
    const account = this.account;
    if (account?.inviteId) Analytics.setCommonParameters('invite_uid', account.inviteId);
    // The first page opens only after a successful migration, because it shows the room that is
    // migrated here. A missing account counts as not new.
    new MigrateRoomTask(account?.isNew === true).run((_task, success) => {
      if (success) void this.afterMigrateRoom();
    });
  }

  /**
   * Loads what the first page needs. If the player has not finished the first tutorial, also loads the overlay for
   * tutorials.
   */
  async preloadGameNeedResources(): Promise<void> {
    // Only an explicit `false` loads the tutorial overlay. Without a player manager the value is
    // undefined, and the overlay is left out.
    const isGuided = PlayerManager.instance?.userData.playerData.noviceGuideOver === false;
    WorkflowKit.createPipeline(ENTER_PIPELINE).append(new LoadViewTask(isGuided)).append(new LoadMergeAtlasTask());
    TimeRecorder.record('Preload res');
    this.reports.reportStep('preload_res');
    const success = await runPipeline(ENTER_PIPELINE);
    TimeRecorder.stop('Preload res');
    // `runPipeline` reports a failure as false. The error is needed so that `afterMigrateRoom` can
    // offer a retry.
    if (!success) throw new PromiseError('Preload res failed.');
  }

  mustLoadRoomAllResources(): Promise<void> {
    if (!this.hasUnfinishedRoomPuzzle) return Promise.resolve();
    // Not awaited, because the puzzle can open without its sounds. The room's resources are
    // awaited without a time limit, unlike in `showViews`.
    void preload('remote/-audio/puzzle');
    return Entry.getController('RoomViewController')?.loadAllRoomResources() ?? Promise.resolve();
  }

  async showViews(): Promise<void> {
    // Read once before waiting, so that the shell and the steps after it agree even if the
    // puzzle's state changes meanwhile.
    const hasPuzzle = this.hasUnfinishedRoomPuzzle;
    await Promise.all([
      runTask(new ShowShellTask(!hasPuzzle)),
      waitAtMost(MAX_FURNITURE_SECONDS, 'The furniture of the first room', currentRoom()?.loadAllRoomResources()).then(
        () => MainScene.showLoadingAnimationTo(0.1, 100),
      ),
    ]);
    if (!hasPuzzle) return;
    // The puzzle needs the screen for itself. `afterShowViews` shows the main view again.
    Entry.getController('MainViewController')?.hideView();
    Entry.getController('StatusBarViewController')?.showMask();
  }

  tryShowRoomPuzzle(): Promise<void> | undefined {
    if (!this.hasUnfinishedRoomPuzzle) {
      // Without a puzzle the start is finished here, and there is no tour to wait for.
      this.afterShowViews();
      return undefined;
    }
    // Comes before the tour, so that the player has the stars when the puzzles begin.
    this.grantStarsForPuzzles();
    return Entry.getController('RoomViewController')?.startPuzzleTour?.();
  }

  afterShowViews(): void {
    Entry.getController('MainViewController')?.showView();
    // `startGuide` returns false if no tutorial begins. Otherwise the rest waits for the end of
    // the tutorial.
    if (!startGuide('checkRookieGuide')) void this.continueWithoutTutorial();
    Entry.getController('MainViewController')?.hideWorldMask();
    this.playMusic();
    Entry.getController('StoryViewController')?.deleteAllStoryAssetBundles();
    new PreloadRemoteTask().run((task, success) => {
      // The page is already open, so a failure here is only logged.
      if (!success) Logger.error('Preload remote failed: ', task.error);
    });
    Entry.getStatic('AppRouter')?.warmUp();
    Entry.getStatic('ViewAutoPopupFlow')?.warmUp();
    Entry.getManager('TabBarManager')?.warmUp();
    AntiAddictionFlow.countingPlayGameTime();
    this.reports.reportUnclaimedItems();
    this.reports.countOnlineDay();
  }

  afterRookieGuideEnd(): void {
    SDKManager.Pay.warmUp();
    Entry.getController('QqCollectionViewController')?.checkGetAddReward();
    Entry.getController('NewYearGiftViewController')?.checkGetReward();
  }

  private get account(): AccountRecord | undefined {
    return this.loginData<AccountRecord>(SocketLoginTask.LoginKey);
  }

  private loginData<T>(key: string): T | undefined {
    // Turns null into undefined, so callers have to test for one kind of missing value only.
    return this.loginRspContext?.retrieveDataFromEnvironment<T>(key) ?? undefined;
  }

  private grantStarsForPuzzles(): void {
    const save = PlayerManager.instance?.userData;
    if (!save) return;
    const { resData, sceneData } = save;
    const { currentPuzzleId, currentPuzzleStep } = sceneData;
    // Uses the puzzle and step read above, from before a first puzzle is set below.
    const missingStars = starsForPuzzles(
      resData.getResourceByType(ResourceType.Star),
      currentPuzzleId,
      currentPuzzleStep,
    );
    // A save without a current puzzle begins with puzzle 1, unsolved.
    if (!currentPuzzleId) sceneData.updateScenePuzzle(1, RoomPuzzleStep.UNSOLVED);
    const source = { getType: GetType.FreePuzzle, price: 0, isNotShowAnimation: true };
    if (missingStars) unsentPlay.ignoreDuring(() => resData.addResource(ResourceType.Star, missingStars, source));
  }

  private configureSession(): void {
    // Without a build record, both addresses fall back to the development servers.
    const record = AssetBundleInfoChecker.currentBundleBuildInfo;
    NetworkManager.setupDefaultBaseURL(record?.baseUrl ?? BaseURLs.Dev);
    NetworkManager.registerInterpolators();
    // One release address is enough to count as release. A release base URL with a development
    // socket gives "release", and a missing record gives "test".
    const isTest = record?.baseUrl !== BaseURLs.Release && record?.socketUrl !== SocketURLs.Release;
    SDKManager.Analytics.setCommonParameters('env', isTest ? 'test' : 'release');
    const socketConfig = new SocketConfig(record?.socketUrl ?? SocketURLs.Dev);
    addBuildParameters(socketConfig);
    Socket.setup(socketConfig);
  }

  private async login(): Promise<void> {
    const pipeline = WorkflowKit.createPipeline(PREPARE_PIPELINE);
    // On a second login the task has already run once and must be made ready again.
    this.loginTask?.reset();
    if (this.loginTask) pipeline.append(this.loginTask);
    pipeline.append(new LoadRoomTask());
    pipeline.append(new LoginNoticeViewTask());
    pipeline.append(new LoadConfigTask());
    // The order of the tasks matters: the room, the notice and the configuration are not loaded if
    // the login before them fails.
    pipeline.stopWhenTaskFailed = true;
    // Taken before the run, because `runPipeline` removes the pipeline from the kit.
    const { context } = pipeline;
    if (!(await runPipeline(PREPARE_PIPELINE))) throw PromiseError.from(pipeline.lastFailureTask?.error);
    RoomConfigController.warmUp();
    // Set only after success. A failed login throws above, so an earlier context stays as it was.
    this.loginRspContext = context;
  }

  /**
   * Checks whether the player may play now. If not, logs in again and repeats the check once. Rejects if it fails
   * again, and with a `StartRefusal` if the store does not answer.
   */
  private async checkRealName(): Promise<void> {
    const player = SocketLoginTask.userData?.playerData;
    const check = () => runTask(new RealNameTask(player?.userId, SocketLoginTask.isNew));
    try {
      await check();
    } catch (error) {
      // A new login would not help against a refusal, so it goes straight to the caller.
      if (error instanceof StartRefusal) throw error;
      Logger.warn('The player may not play now. The login starts again.', error);
      await this.login();
      await check().catch((reason: unknown) => {
        // Other errors of the second check are wrapped, so the caller learns from the type that
        // the player was not allowed to start.
        throw reason instanceof StartRefusal ? reason : new StartRefusal('UI_start_not_allowed', reason);
      });
    }
  }

  private playMusic(): void {
    const audio = Entry.getManager(AudioManager);
    audio?.scheduleToPlayMusic(audio.getCurBGM(), 1);
  }

  private async afterMigrateRoom(): Promise<void> {
    try {
      if (this.showStory) {
        Logger.info('来点狗血的剧情!!!');
        await Entry.getController('StoryViewController')?.showMeTheCampy();
        await MainScene.showLoadingAnimationTo(0.1, 100);
        this.completeLoading();
        return;
      }
      // Only this download offers a retry. An error in a later step ends in the catch below, which
      // calls `onFailure` without `retry`.
      await runWithRetryPrompt(() => downloadPart(() => this.preloadGameNeedResources()), Game.onFailure);
      await this.mustLoadRoomAllResources();
      await this.showViews();
      // The splash goes away only when the views are ready behind it. The puzzle tour follows,
      // since the player has to see it.
      this.completeLoading();
      await this.tryShowRoomPuzzle();
    } catch (error) {
      Logger.error('The game could not be opened.', error);
      Game.onFailure?.(error);
    }
  }

  /** Called if the game cannot be opened after the login. Without `retry`, only a restart helps. */
  static onFailure: ((error: unknown, retry?: () => void) => void) | undefined;

  private completeLoading(): void {
    MainScene.destroySplash();
    this.reports.reportStart();
  }

  private async continueWithoutTutorial(): Promise<void> {
    try {
      if (!inCupModule()) await Entry.getController('RoomViewController')?.gameStartCheckGotoNextRoom();
    } catch (reason) {
      // A failed check for the next room is not serious, so the gifts and pop-ups below still get
      // their turn.
      Logger.debug('No next room yet.', reason);
    }
    this.afterRookieGuideEnd();
    Entry.getStatic('ViewAutoPopupFlow')?.executeGameStartProcess();
  }
}

function assetsManager(): AssetsManager {
  // Looked up at each use and not when the game object is created, since the manager may be added
  // later.
  const assets = Entry.getManager(AssetsManager);
  if (!assets) throw new PromiseError('There is no asset manager to prepare the game with.');
  return assets;
}

/** Returns a function that runs `load` once for all callers. After a failure, the next call runs it again. */
function shareLoad(load: () => Promise<void>): () => Promise<void> {
  let runningLoad: Promise<void> | undefined;
  return () => {
    // A successful load stays stored, so later calls get the finished promise. A failed one is
    // forgotten before the error is passed on, so a caller that catches it can simply call again.
    runningLoad ??= load().catch((error: unknown) => {
      runningLoad = undefined;
      throw error;
    });
    return runningLoad;
  };
}

/**
 * A failed load is logged and does not reject, so callers may ignore the returned promise.
 */
const preload = (folder: string): Promise<void> =>
  Entry.getManager(AssetsManager)
    ?.preloadAssetBundle(folder)
    .catch((error: unknown) => Logger.warn(`"${folder}" could not be loaded ahead.`, error)) ?? Promise.resolve();

async function runPipeline(name: string): Promise<boolean> {
  // Resolves with false on failure and does not reject. Callers must check the result.
  const success = await new Promise<boolean>((resolve) => WorkflowKit.flowPipeline(name, resolve));
  WorkflowKit.removePipeline(name);
  return success;
}

function runTask(task: Task): Promise<void> {
  return new Promise((resolve, reject) => {
    // Unlike `runPipeline`, this rejects with the task's own error.
    task.run((done, success) => (success ? resolve() : reject(PromiseError.from(done.error))));
  });
}
