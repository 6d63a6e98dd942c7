/*
 * Runs the loading screen from the first frame until the game takes over. At first the web page's
 * own screen may cover the game. It is lifted by `uncover()` as soon as there is something to read
 * or answer, when the splash is destroyed, or after a time limit. Other parts of the program use
 * the static methods, which reach the scene through `instance`. The progress bar and the login
 * buttons exclude each other, and the dancers load only once the game is visible.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import type { Label } from '#engine/components/Label';
import type { ProgressBar } from '#engine/components/ProgressBar';
import type { Skeleton } from '#engine/components/Skeleton';
import type { Sprite } from '#engine/components/Sprite';
import type { Toggle } from '#engine/components/Toggle';
import { engine } from '#engine/Engine';
import { clamp } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { MainUI } from '#framework/views/MainUI';
import type { QXButton } from '#framework/widgets/QXButton';
import { type JoinRecord, services } from '#net/ports';
import { AnalyticsChannel } from '#platform/analytics/AnalyticsSDKInfo';
import { PrivacyType } from '#platform/front/PrivacyType';
import { showLegalPage } from '#platform/front/showLegalPage';
import { LoginChannel } from '#platform/login/LoginSDKInfo';
import { PlatformManager } from '#platform/PlatformManager';
import { device } from '#platform/page';
import { AGREED_KEY } from '#platform/privacyConsent';
import { SDKManager } from '#platform/SDKManager';
import { offerLogin, type SavedPlayer } from './LoginButtons';
import { watchStorage } from './outOfStorage';
import { showPageScreen } from './showPageScreen';

/** After this time, the game's own loading screen replaces that of the web page. */
const PAGE_SCREEN_SECONDS = 8;

/** Draws fewer frames if `isSaving` is true. */
function setPowerSaving(isSaving: boolean): void {
  const { renderer } = engine.host;
  if (renderer) renderer.savesPower = isSaving;
}

const SCREEN_PATH = 'gameassets/loading/start_scene';
const DANCERS_PATH = 'gameassets/loading/BallDancePeople';

/**
 * The loading screen: a progress bar, dancers and the login buttons. It is removed when the first page of the game is
 * ready.
 */
@component('MainScene', { single: true })
export class MainScene extends Component {
  /**
   * Set by the constructor and not cleared afterwards, so the methods test whether a node or
   * component is still valid before they use it.
   */
  static instance: MainScene | undefined;
  /**
   * Kept after a stop, so that the movement can resume. It is cleared when the current movement
   * ends by itself.
   */
  static progressTween: Tween<ProgressBar> | undefined;
  static loadComplete = false;

  @stored splash: Node | undefined = undefined;
  @stored progress: ProgressBar | undefined = undefined;
  @stored progressNum: Label | undefined = undefined;
  @stored destroySprites: readonly SpriteFrame[] = [];
  @stored role: Skeleton | undefined = undefined;
  @stored quickButton: QXButton | undefined = undefined;
  @stored guestButton: QXButton | undefined = undefined;
  @stored wechatButton: QXButton | undefined = undefined;
  @stored appleButton: QXButton | undefined = undefined;
  @stored loginButtons: Node | undefined = undefined;
  @stored privacy: Node | undefined = undefined;
  @stored toggleButton: Toggle | undefined = undefined;
  @stored privacyButton: QXButton | undefined = undefined;
  @stored uid: Label | undefined = undefined;
  @stored sceneBg: Sprite | undefined = undefined;

  constructor() {
    super();
    MainScene.instance = this;
    // Lets the network code reach this screen without importing it. The two static methods are
    // passed without their class, so they must not use `this`.
    services.startScene = {
      showLoginButtons: MainScene.showLoginButtons,
      hideLoginButtons: MainScene.hideLoginButtons,
      setUID: (uid) => this.setUID(uid),
    };
  }

  static showProgress(percent: number): void {
    const bar = MainScene.validBar();
    if (!bar) return;
    // The bar counts from 0 to 1: 23 becomes 0.23, and 140 is limited to 1.
    bar.progress = clamp(percent, 0, 100) / 100;
    MainScene.instance?.writePercent();
  }

  /** Moves the progress bar. Resolves when the movement has ended or was stopped. */
  static async showLoadingAnimationTo(seconds: number, percent: number): Promise<void> {
    const bar = MainScene.validBar();
    if (!bar) return;
    device.page?.showProgress?.(percent / 100, seconds);
    // Two tweens must not move the same bar. The stop also ends the wait of the earlier call.
    MainScene.progressTween?.stop();
    const movement = tween(bar).to(
      seconds,
      { progress: clamp(percent, 0, 100) / 100 },
      { onUpdate: () => MainScene.instance?.writePercent() },
    );
    // Stored before the wait, so that `stopProgress()` can reach it. If a later call stores
    // another tween meanwhile, the comparison below keeps this call from clearing it.
    MainScene.progressTween = movement;
    const end = await movement.finished();
    // Keeps a stopped tween for `resumeProgress()`.
    if (end !== 'stopped' && MainScene.progressTween === movement) MainScene.progressTween = undefined;
  }

  static stopProgress(): void {
    MainScene.progressTween?.stop();
  }

  static resumeProgress(): void {
    // Continues towards the target of the stopped movement. If the last movement reached its end,
    // there is no tween and nothing happens.
    MainScene.progressTween?.start();
  }

  static onGameStart(): void {
    // An earlier attempt has no effect if the game was still covered or no asset manager existed,
    // so the dancers are requested again here.
    void MainScene.instance?.showDancers();
  }

  static showLoginButtons(this: void, player: SavedPlayer): Promise<JoinRecord> {
    const scene = MainScene.instance;
    if (!scene) return Promise.reject(new Error('There is no start scene with login buttons.'));
    // Makes the container visible. `offerLogin()` then decides which of the buttons are active.
    scene.showButtons(true);
    return offerLogin(
      {
        container: scene.loginButtons,
        quick: scene.quickButton,
        guest: scene.guestButton,
        wechat: scene.wechatButton,
        apple: scene.appleButton,
        // Evaluated at each tap, so it follows the current state of the box. If the privacy node
        // is hidden or there is no toggle, the result is false and the login goes on.
        mustAgree: () => scene.privacy?.activeInHierarchy === true && scene.toggleButton?.checked === false,
      },
      player,
    );
  }

  static hideLoginButtons(this: void): void {
    MainScene.instance?.showButtons(false);
  }

  static destroySplash(): void {
    const scene = MainScene.instance;
    // The assets are released only once, together with the splash, and after the node that uses
    // them was destroyed. A second call skips this block.
    if (scene?.splash?.isValid) {
      scene.splash.destroy();
      scene.splash = undefined;
      AssetBundleInfoChecker.releaseMainSceneBgSpriteFrame();
      Entry.getManager(AssetsManager)?.forceReleaseBundle('gameassets_loading');
    }
    // Needed even without a splash, because the page's screen may still cover the game.
    scene?.uncover();
    setPowerSaving(false);
    MainScene.loadComplete = true;
  }

  override onLoad(): void {
    setPowerSaving(true);
    // The time limit matters only if nothing else has uncovered the game before.
    if (showPageScreen()) this.scheduleOnce(PAGE_SCREEN_SECONDS, () => this.uncover());
    // The bar jumps to 23% and then moves to 50% within 6 seconds. In the opposite order, the jump
    // would disturb the running movement.
    MainScene.showProgress(23);
    void MainScene.showLoadingAnimationTo(6, 50);
    // `HotUpdateScene` fills this cache before it opens the scene. If it is empty, the sprite
    // keeps the picture it has.
    const background = AssetBundleInfoChecker.cacheMainSceneBgSpirteFrame;
    if (background && this.sceneBg) this.sceneBg.spriteFrame = background;
    this.showButtons(false);
    this.showPrivacy();
  }

  override update(): void {
    // Checked in each frame, because notices and buttons can appear at any time. The test of
    // `covered` comes first, so the nodes are searched only while the game is hidden.
    if (engine.host.renderer?.covered && this.hasContentToShow) this.uncover();
  }

  override start(): void {
    SDKManager.Analytics.trackEvent('app_loading_show').flush(AnalyticsChannel.DN);
    watchStorage(() => MainScene.loadComplete);
  }

  setUID(uid: string): void {
    if (this.uid?.isValid) this.uid.text = `ID:${uid}`;
  }

  private uncover(): void {
    const { renderer } = engine.host;
    // The timer, `update()` and `destroySplash()` can all get here. Only the first of them has an
    // effect.
    if (!renderer?.covered) return;
    // Must come before `showDancers()`, which returns at once while the game is covered.
    renderer.covered = false;
    void this.showDancers();
  }

  /** True if there is something to read or to answer on the loading screen or above it. */
  private get hasContentToShow(): boolean {
    const nodesAbove = [ViewLayer.Top, ViewLayer.Supreme].flatMap(
      (layer) => MainUI.uiContainerForLayer(layer)?.children ?? [],
    );
    const contentNodes = [this.loginButtons, this.privacy, ...nodesAbove];
    // The first child of the root is the scene. A further one is something placed beside it, such
    // as the notice about a failed start.
    return contentNodes.some((node) => node?.active) || engine.root.children.length > 1;
  }

  private static validBar(): ProgressBar | undefined {
    const bar = MainScene.instance?.progress;
    return bar?.isValid ? bar : undefined;
  }

  private writePercent(): void {
    // Rounds up, so 0.412 is shown as 42%. Without a bar, the text is 0%.
    if (this.progressNum?.isValid) this.progressNum.text = `${Math.ceil((this.progress?.progress ?? 0) * 100)}%`;
  }

  /** Shows either the login buttons or the progress bar. */
  private showButtons(shown: boolean): void {
    if (this.loginButtons?.isValid) this.loginButtons.active = shown;
    // The parent also contains the bar's background and the percentage.
    if (this.progress?.node.parent) this.progress.node.parent.active = !shown;
  }

  private showPrivacy(): void {
    const { platform } = PlatformManager.instance;
    const { Login } = SDKManager;
    const isRequired = platform?.enablePrivacy() || platform?.enableMainPrivacy();
    const hasMatchingAgent = Login.getIsNativeAggreg() || Login.agents.has(LoginChannel.Default);
    // The box needs both a platform that asks for it and a login that fits, either the aggregated
    // native one or the default channel. While it is hidden, `mustAgree` does not hold back a
    // login.
    if (this.privacy) this.privacy.active = Boolean(isRequired && hasMatchingAgent);
    // Restores an earlier consent, which the login buttons store when a tap is accepted.
    if (this.toggleButton) this.toggleButton.checked = PrefUtils.getBool(AGREED_KEY);
    if (this.privacyButton) this.privacyButton.onTouchEnd = () => showLegalPage(PrivacyType.PRIVACY);
  }

  private async showDancers(): Promise<void> {
    // Checked before any load, so that nothing is fetched for a hidden screen or for a skeleton
    // that no longer exists.
    if (engine.host.renderer?.covered || !this.role?.isValid) return;
    const assets = Entry.getManager(AssetsManager);
    try {
      // Also loads the prefab of the loading screen through the asset manager. Otherwise, a failed load of the dancers
      // would release the pictures of the loading screen.
      await assets?.loadPrefabAsync(SCREEN_PATH);
      const data = await assets?.loadSpineAsync(DANCERS_PATH);
      if (!data) return;
      // The splash may have been destroyed during the two loads. The dancers then have no user,
      // and their data must be given back here.
      if (!this.role.isValid) {
        assets?.releaseAsset(DANCERS_PATH, 'spine');
        return;
      }
      // The data is set first, because the animation is part of it.
      this.role.data = data;
      this.role.setAnimation('NormalIdle5', true);
    } catch (error) {
      Logger.warn('The dancers of the loading screen could not be loaded.', error);
    }
  }
}
