/*
 * Connects the game to Douyin, partly through the runtime and partly through the publisher's
 * library, which handles login and the payment settings. `init` has to run before videos can be
 * recorded, because it fetches the recorder and adds its listeners. These listeners keep the
 * recording state that `stopRecordVideo` and `shareVideo` rely on. Sharing goes through
 * `openShareWindow`, which may need a second tap of the player.
 */
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { GameUtils } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { channelSettings } from '#platform/channelSettings';
import type { LaunchOptions } from '#platform/LaunchOptions';
import type { CustomerServiceOptions, IOSPayFilter } from '#platform/PlatformBase';
import { EnPlatform } from '#schema/pb';
import { callRuntime, type Recorder, type RuntimeError, type SharedContent } from '../MiniGame';
import { MiniGamePlatform } from '../MiniGamePlatform';
import { runtime } from '../runtime';
import { type PublisherPlayer, publishing } from './Publisher';

const MAX_RECORDING_SECONDS = 270;
/**
 * A recording has to last longer than this: 3000 ms are too short, 3001 ms are enough.
 */
const MIN_RECORDING_MS = 3000;
/** Codes of a reminder that the player has refused permanently. Douyin reports one of them, or both. */
const REFUSED_FOR_GOOD = { errCode: 4003, errNo: 21109 } as const;
/** Error number if the game has tried to share at another moment than the end of a touch. */
const SHARED_WITHOUT_TOUCH = 21102;

/** From where in the Douyin app the player has opened the game, such as the side bar. */
let launchSource: Pick<LaunchOptions, 'launch_from' | 'location'> = {};
// Added while this file is loaded, because Douyin reports the source of a start only to listeners that exist by then.
runtime.game.onShow?.(({ launch_from, location } = {}) => {
  // Needs both values. If the game is shown again without them, the earlier source stays.
  if (launch_from && location) launchSource = { launch_from, location };
});

@registerClass('DYPlatform')
export class DYPlatform extends MiniGamePlatform {
  protected readonly loginFailure = '登录失败';
  protected override readonly albumScope = 'scope.album';
  private recorder: Recorder | undefined;
  private startedAt = 0;
  /**
   * Path of the last recording that was long enough. Empty once a new recording starts or the
   * video is handed over for sharing.
   */
  private recordingPath = '';
  private isFilming = false;
  /**
   * Waits for the recorder's next stop event, which calls it once and forgets it.
   */
  private onStopped: ((isLongEnough: boolean) => void) | undefined;

  init(): void {
    publishing.sdk.init?.({
      gameId: channelSettings.publisherGameId,
      gameVersion: this.version(),
      logLevel: GameUtils.isTest() ? 'debug' : 'error',
      orderWatchPaid: false,
    });
    // Stays undefined if the runtime has no recorder. Then `startRecordVideo` does nothing and
    // `stopRecordVideo` answers `false`.
    this.recorder = this.runtime.getGameRecorderManager?.();
    this.recorder?.onStart(() => {
      this.startedAt = Date.now();
      this.recordingPath = '';
      this.isFilming = true;
    });
    this.recorder?.onStop(({ videoPath }) => {
      const isLongEnough = Date.now() - this.startedAt > MIN_RECORDING_MS;
      this.isFilming = false;
      this.startedAt = 0;
      if (isLongEnough) this.recordingPath = videoPath;
      const { onStopped } = this;
      // Cleared before the call, so that a callback that stops another recording can set a new one
      // without losing it.
      this.onStopped = undefined;
      onStopped?.(isLongEnough);
    });
  }

  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.BYTEDANCE;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_TT_MINI;
  }

  version(): string {
    return '2.7.5';
  }

  enablePrivacy(): boolean {
    return false;
  }

  override onVibrate(): void {
    this.runtime.vibrateShort?.({});
  }

  protected override restart(): void {
    if (this.runtime.restartMiniProgramSync) this.runtime.restartMiniProgramSync();
    else this.exit();
  }

  /** Returns the launch options of the runtime. If possible, `query` comes from the publisher's library. */
  override getLaunchOptions(): LaunchOptions {
    const options = super.getLaunchOptions();
    const query = publishing.sdk.getLaunchOptionsSync?.().query ?? options.query;
    // The order matters: `launchSource` overrides the runtime's values, but while it is empty they
    // remain. `query` is added only if there is one, so that no undefined value replaces anything.
    return { ...options, ...launchSource, ...(query && { query }) };
  }

  /**
   * Returns the player's account. If the account has no name, asks for permission to read the player's name and
   * picture, and adds them to the returned object later.
   */
  override async login(): Promise<Readonly<Record<string, unknown>>> {
    let player: PublisherPlayer | undefined;
    try {
      player = await publishing.sdk.login?.({ autoRefresh: false });
    } catch (error) {
      Logger.warn('The login at the publisher has failed.', error);
    }
    // Reached if the login fails, if it returns no player and if the library has no login.
    if (!player) throw PromiseError.errorWith(this.loginFailure);
    // `addName` writes to this copy after it has been returned. Callers see the name only if they
    // keep this very object.
    const record = { ...player };
    if (!record.nickName) void this.addName(record);
    return record;
  }

  private async addName(record: PublisherPlayer): Promise<void> {
    if (!(await this.isAllowed('scope.userInfo'))) return;
    try {
      // If the library lacks `getUserInfo`, `Object.assign` gets undefined and changes nothing.
      Object.assign(record, await publishing.sdk.getUserInfo?.({ silent: false }));
    } catch (error) {
      Logger.info('The name of the player could not be loaded.', error);
    }
  }

  override getSystemInfoSync(): Readonly<Record<string, unknown>> {
    // Without the runtime's call this is an empty object, so `otherEnableSubscribe` finds no app
    // name and returns `false`.
    return { ...this.runtime.getSystemInfoSync?.() };
  }

  override checkCustomerServiceEnable(): boolean {
    return true;
  }

  override openCustomerServiceConversation(_showMessageCard: boolean, options: CustomerServiceOptions = {}): void {
    this.runtime.openCustomerServiceConversation?.({ type: 2, sessionFrom: options.sessionFrom ?? '' });
  }

  /**
   * Values missing from the answer count as level 1 and no filter. If the settings cannot be
   * loaded, `callback` is not called.
   */
  override iosPayFilter(callback: (filter: IOSPayFilter | null) => void): void {
    publishing.sdk.dynamicConfig?.().then(
      ({ iOSPayLevel = 1, iOSPayFilter = false }) => {
        Logger.info('ty dynamicConfig: ', { iOSPayLevel, iOSPayFilter });
        callback({ iOSPayLevel, iOSPayFilter });
      },
      (error: unknown) => Logger.warn('加载ios支付动态配置错误: ', error),
    );
  }

  override checkCanRecord(): boolean {
    return true;
  }

  override isRecording(): boolean {
    return this.isFilming;
  }

  override startRecordVideo(): void {
    // `isFilming` follows the recorder's events, so it becomes true only when the recorder reports
    // the start, not with this call.
    if (!this.isFilming) this.recorder?.start({ duration: MAX_RECORDING_SECONDS });
  }

  override stopRecordVideo(callback: (isLongEnough: boolean) => void): void {
    if (!this.recorder) {
      callback(false);
      return;
    }
    // Starting a recording clears the path, so a path found here belongs to one that has already
    // ended, for instance at the maximum duration. Otherwise the answer has to wait for the stop
    // event, which knows the length.
    if (this.recordingPath) callback(true);
    else this.onStopped = callback;
    this.recorder.stop();
  }

  override shareVideo(callback: (isShared: boolean) => void): void {
    const videoPath = this.recordingPath;
    // Taken away before the window opens, so each recording can be shared once. A second call
    // answers `false`, whatever became of the first.
    this.recordingPath = '';
    if (!videoPath) {
      callback(false);
      return;
    }
    void this.openShareWindow({ channel: 'video', extra: { videoPath } }).then(callback);
  }

  /**
   * Opens Douyin's window for sharing. Douyin allows that only while the listeners of `onTouchEnd` are running. At any
   * other moment, such as after a request to the server, asks the player for another tap.
   */
  protected override openShareWindow(content: SharedContent): Promise<boolean> {
    // Any error other than the missing touch results in `false`. For that one, the promise takes
    // over the result of the share after the next tap.
    return callRuntime(this.runtime.shareAppMessage, content).then(
      () => true,
      ({ errNo }: RuntimeError) => errNo === SHARED_WITHOUT_TOUCH && this.shareAtNextTap(content),
    );
  }

  private shareAtNextTap(content: SharedContent): Promise<boolean> {
    return new Promise((resolve) => {
      Entry.getController('CommonViewController')?.showView({
        tip: 'share_needs_tap',
        greenBtnText: 'share_now',
        // Runs during the player's tap, when Douyin allows sharing. The promise follows the new
        // attempt, which asks for yet another tap if it meets the same error.
        onGreenTap: () => resolve(this.openShareWindow(content)),
        greenBtnCall: () => {},
        closeCall: () => resolve(false),
      });
    });
  }

  override checkCanAddShortcut(): boolean {
    return true;
  }

  override addDesktop(): void {
    callRuntime(this.runtime.addShortcut, {}).then(
      () => TipsManager.instance?.show('desktop_added'),
      (error: unknown) => {
        Logger.warn('The shortcut was not added.', error);
        TipsManager.instance?.show('desktop_not_added');
      },
    );
  }

  /**
   * True if reminders can be offered. Only the Douyin app supports them, not other apps that run the same mini games.
   */
  override otherEnableSubscribe(): boolean {
    // Without the controller no keys remain, so no reminders are offered.
    const remainingKeys = Entry.getController('DySubscribeViewController')?.getRemainKeys() ?? [];
    const hasTemplates = Object.keys(channelSettings.reminderTemplates).length > 0;
    return hasTemplates && remainingKeys.length > 0 && this.getSystemInfoSync().appName === 'Douyin';
  }

  override addToSubscribtion(): void {
    Entry.getController('DySubscribeViewController')?.showView();
  }

  override requestSubscribe(
    tmplIds: readonly string[],
    onResult: (accepted: ReadonlyMap<string, boolean>) => void,
    onFail?: (codes: ReadonlyMap<string, number>) => void,
  ): void {
    // The answer holds a text for each template id. With the ids `a` and `b` and the answer `{ a:
    // 'accept' }`, `a` maps to `true` and `b`, which is missing, to `false`.
    callRuntime(this.runtime.requestSubscribeMessage, { tmplIds }).then(
      (answer) => onResult(new Map(tmplIds.map((id) => [id, (answer[id] ?? '').includes('accept')]))),
      ({ errCode = 0, errNo = 0 }: RuntimeError) => {
        // Turns both forms of a permanent refusal into 4003, so that callers need to compare one
        // code. For other errors `errCode` wins, and `errNo` is used if it is 0. The failure
        // concerns the whole request, so each id gets the same code; without any code, `onFail` is
        // not called.
        const code = errNo === REFUSED_FOR_GOOD.errNo ? REFUSED_FOR_GOOD.errCode : errCode || errNo;
        if (code !== 0) onFail?.(new Map(tmplIds.map((id) => [id, code])));
      },
    );
  }

  override checkScene(callback: (exists: boolean) => void): void {
    // `callback` gets an answer only from the runtime: neither a missing call nor a failed check
    // counts as "does not exist".
    if (!this.runtime.checkScene) return;
    callRuntime(this.runtime.checkScene, { scene: 'sidebar' }).then(
      ({ isExist }) => callback(isExist),
      (error: unknown) => Logger.info('check scene fail:', error),
    );
  }

  override enableSidebar(): boolean {
    // The answer comes from the controller of the side bar's reward; without it, the side bar
    // counts as missing.
    return Entry.getController('SidebarRewardViewController')?.sidebarIsExist() ?? false;
  }

  override navigateToScene(scene: string): void {
    callRuntime(this.runtime.navigateToScene, { scene }).catch((error: unknown) =>
      Logger.info(`The scene "${scene}" could not be opened.`, error),
    );
  }

  override enablePassRoomShareReward(): boolean {
    return false;
  }

  override statusBarScale(): number {
    return 0.8;
  }

  override enableAutoLogin(): boolean {
    return false;
  }

  protected override onCopied(): void {
    TipsManager.instance?.show('复制成功');
  }
}
