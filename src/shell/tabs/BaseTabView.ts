import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { Skeleton } from '#engine/components/Skeleton';
import { EngineEvent, engine } from '#engine/Engine';
import { fetchPictures } from '#engine/fetchPictures';
import { clamp, type Point, type Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { RecyclePoolManager } from '#framework/assets/RecyclePoolManager';
import { waitAtMost } from '#framework/async/waitAtMost';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { BaseTabViewController } from './BaseTabViewController';
import { TabBar } from './TabBar';
import { TabViewControllerTransitionCoodinator } from './TabViewControllerTransitionCoodinator';

const UNLOCK_ANIMATION = 'gameassets/-views/main/func_unlock_animation';
const HIDDEN_OFFSET = 300;
/** Longest time that the transition waits for the pictures of a page. */
const PICTURES_TIMEOUT_SECONDS = 3;
/** Longest time for the animation that unlocks a tab. */
const UNLOCK_TIMEOUT_SECONDS = 4;

/** Tab bar of a module (the main game or a cup), and the stack of its pages. */
export abstract class BaseTabView extends BaseView {
  private readonly tabViewControllers = new Map<TabStage, TabBarViewController>();
  /** Opened pages. The last one is on top. Each page is in the stack only once. */
  private readonly tabViewControllerStack: TabBarViewController[] = [];
  /** Distance between the visible tab bar and the lower edge of its parent. */
  private tabBarDistance = 0;
  private isTabBarVisible = true;
  /** Called when the tab bar is visible again, to unlock a tab. */
  private pendingUnlock: (() => void) | undefined;
  isTransiting = false;
  /**
   * True while the new page is ready but the transition has not ended. A further page change is then stored in
   * `nextChange`.
   */
  private isNewPageReady = false;
  private nextChange: (() => void) | undefined;
  /** Callbacks for the end of the current page change. */
  private readonly endCallbacks: (() => void)[] = [];

  onTabBarInit(): void {}

  canSwitchTo(_stage: TabStage): boolean {
    return true;
  }

  /** Tabs that `onCustomShowViewAt` opens, instead of the usual page change. */
  customShowViewTabStages(): readonly TabStage[] {
    return [];
  }

  onCustomShowViewAt(_stage: TabStage): boolean {
    return false;
  }

  override onInit(): void {
    const bar = this.tabBar;
    if (!bar) return;
    bar.tabBarDidSelectIndex = (_bar, index) => this.showViewController(index);
    bar.isBusy = () => this.isTransiting;
    bar.isCovered = () => (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) > 0;
    this.refreshTabBarLockState();
    this.onTabBarInit();
    this.nextFrameCall(() => {
      this.tabBarDistance = bar.node.y + this.tabBarParentHeight / 2;
      engine.events.on(EngineEvent.Resize, this.placeTabBar, this);
      bar.refreshTabBar();
      if (bar.hasAnyItemLocked()) void Entry.getManager(RecyclePoolManager)?.preloadRecyclePrefab(UNLOCK_ANIMATION);
    });
    this.addEventListener(EventName.GUIDE_BEGIN, ({ force }) => {
      if (force) bar.disable();
    });
    this.addEventListener(EventName.GUIDE_END, () => {
      bar.enable();
      this.refreshTabBarLockState();
    });
    bar.setCurrentSelectedIndex(this.tabs.defaultTabStage);
    this.showViewController(this.tabs.defaultTabStage, undefined, false);
  }

  get tabBar(): TabBar | undefined {
    return this.getComponentWithName('tab_bar', TabBar);
  }

  getCurrentSelectedIndex(): number {
    return this.tabBar?.currentSelectedIndex ?? -1;
  }

  currentTabBarStage(): number {
    return this.getCurrentSelectedIndex();
  }

  topViewController(): TabBarViewController | undefined {
    return this.tabViewControllerStack.at(-1);
  }

  showViewController(stage: TabStage, arg?: unknown, animated = true): boolean {
    const item = this.tabBar?.barItemAtIndex(stage);
    if (!item) return false;
    if (this.isTransiting) {
      if (this.isNewPageReady) this.nextChange = () => this.showViewController(stage, arg, animated);
      return false;
    }
    if (item.isLocked) {
      this.showCustomTips(stage);
      return false;
    }
    if (!this.canSwitchTo(stage)) return false;
    if (this.customShowViewTabStages().includes(stage)) return this.onCustomShowViewAt(stage);
    const page = Entry.getControllerByName(item.viewController, TabBarViewController);
    if (page) {
      page.tabViewController = this.tabs;
      this.tabViewControllers.set(stage, page);
      if (this.tabViewControllerStack.includes(page)) void this.popToViewController(page, animated);
      else void this.pushTransite(this.topViewController(), page, arg, animated);
    }
    PlatformManager.instance.platform?.vibrate(VibrateType.Light);
    return true;
  }

  selectTabBarItem(stage: TabStage, animated = false): void {
    this.tabBar?.selectTabBarItemAtIndex(clamp(stage, TabStage.Cup, TabStage.Rank), animated);
  }

  /** Opens a page. If it can't be shown, the player stays on the current one. */
  async pushTransite(
    from: TabBarViewController | undefined,
    to: TabBarViewController,
    arg?: unknown,
    animated = true,
  ): Promise<void> {
    const releasePage = preload(to);
    try {
      await this.changePage(from, to, animated, async () => {
        await showWithPictures(to, arg);
        for (const page of this.tabViewControllerStack) hidePage(page);
        this.tabViewControllerStack.push(to);
        this.onTabBarViewControllerFocus(to, animated);
      });
    } catch (error) {
      Logger.error(`The page ${to.viewName} could not be shown.`, error);
      to.isViewVisible = false;
      if (from) this.onTabBarViewControllerFocus(from);
      TipsManager.instance?.show('UI_wlyc');
    } finally {
      releasePage();
    }
  }

  async popToViewController(page: TabBarViewController, animated = true): Promise<void> {
    const stack = this.tabViewControllerStack;
    if (!stack.includes(page)) return;
    await this.changePage(this.topViewController(), page, animated, async () => {
      while (stack.at(-1) !== page) {
        const popped = stack.pop();
        if (popped) hidePage(popped);
      }
      await showWithPictures(page)
        .then(() => this.onTabBarViewControllerFocus(page, animated))
        .catch((error: unknown) => Logger.error(`The page ${page.viewName} could not be shown again.`, error));
    });
  }

  popFocusViewController(): void {
    if (this.isNewPageReady) {
      this.nextChange = () => this.popFocusViewController();
      return;
    }
    const below = this.tabViewControllerStack.at(-2);
    if (below) void this.popToViewController(below);
  }

  onTabBarViewControllerFocus(page: TabBarViewController, animated = true): void {
    if (!page.isFocused) page.focus();
    const stage = this.stageOf(page);
    if (stage !== undefined) this.tabBar?.setCurrentSelectedIndex(stage, animated);
    Entry.getManager(EventManager)?.dispatchEvent(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, page.viewName);
  }

  protected stageOf(page: TabBarViewController | undefined): TabStage | undefined {
    return [...this.tabViewControllers].find(([, each]) => each === page)?.[0];
  }

  refreshTabBarLockState(): void {
    const { tabBar: bar, tabs } = this;
    for (const [stage, unlocked] of [
      [TabStage.Cup, tabs.isCupTabUnlocked],
      [TabStage.Card, tabs.isCardTabUnlocked],
      [TabStage.Rank, tabs.isRankTabUnlocked],
    ] as const) {
      if (unlocked) bar?.unlockItemAtIndex(stage);
      else bar?.lockUpItemAtIndex(stage);
    }
  }

  /** Tells the player why a tab is locked. */
  showCustomTips(stage: TabStage): void {
    const { tabs } = this;
    const limit = tabs.levelLimitAt(stage);
    if (limit === undefined) return;
    if (tabs.level >= limit && !tabs.hasFeature(stage)) TipsManager.instance?.show('tab_not_yet_open');
    else if (tabs.level < limit || stage === TabStage.Rank) {
      TipsManager.instance?.show('function_need_upgrade', [String(limit)]);
    }
  }

  playTabBarItemHeartbeatAtIndex(stage: TabStage): void {
    const node = this.tabBar?.barItemAtIndex(stage)?.node;
    if (node) tween(node).to(0.1, { scaleX: 1.1, scaleY: 1.1 }).to(0.1, { scaleX: 1, scaleY: 1 }).start();
  }

  /** Unlocks a tab with an animation, or at once if the animation is not loaded. */
  async playTabBarItemUnlockAnimationAtIndex(stage: TabStage): Promise<void> {
    const bar = this.tabBar;
    const item = bar?.barItemAtIndex(stage);
    if (!bar || !item) return;
    const pools = Entry.getManager(RecyclePoolManager);
    const node = pools?.syncDequeueReuseNode(UNLOCK_ANIMATION);
    const spine = node?.getComponentInChildren(Skeleton);
    if (!node || !spine) {
      item.isLocked = false;
      return;
    }
    item.node.addChild(node);
    node.position = { x: 0, y: 0 };
    spine.onEvent = (event) => {
      if (event === 'CardNew') item.isLocked = false;
    };
    await spine.play('Hit3');
    item.isLocked = false;
    pools?.enqueueReuseNode(UNLOCK_ANIMATION, node);
    if (bar.hasAnyItemLocked()) return;
    pools?.removeRecyclePrefab(UNLOCK_ANIMATION);
    Entry.getManager(AssetsManager)?.releaseAsset(UNLOCK_ANIMATION, 'prefab');
  }

  unlockBarItemAtIndex(stage: TabStage): void {
    this.tabBar?.unlockItemAtIndex(stage);
  }

  startCountDownTimer(stage: TabStage, seconds: number): void {
    this.tabBar?.barItemAtIndex(stage)?.startCountDownTimer(seconds);
  }

  /** World position of a tab. If the tab bar is hidden, the position that the tab has when the bar is visible. */
  getTabBarItemIconWorldPosition(stage: TabStage): Point | undefined {
    const bar = this.tabBar;
    const place = bar?.barItemAtIndex(stage)?.node.worldPosition;
    return bar && place && { x: place.x, y: place.y + this.initTabBarY - bar.node.y };
  }

  getTabBarItemWorldRect(stage: TabStage): Rect | undefined {
    return this.tabBar?.barItemAtIndex(stage)?.node.visibleWorldBounds;
  }

  tryExecuteTabUnlockGuide(stage: TabStage, checker: string, callback?: (started: boolean) => void): boolean {
    const guide = Entry.getManager('GuideManager');
    if (!guide?.isCheckerSatisfied(checker)) {
      callback?.(false);
      return false;
    }
    if (this.isTabBarVisible) {
      const unlocking = this.playTabBarItemUnlockAnimationAtIndex(stage);
      void blockInput(() => waitAtMost(UNLOCK_TIMEOUT_SECONDS, 'The animation that unlocks a tab', unlocking)).then(
        () => callback?.(this.isTabBarVisible),
      );
    } else this.pendingUnlock = () => this.tryExecuteTabUnlockGuide(stage, checker, callback);
    return true;
  }

  showCurrentTabViewController(stage?: TabStage): void {
    const bar = this.tabBar;
    if (stage !== undefined && stage !== this.currentTabBarStage()) {
      bar?.setCurrentSelectedIndex(stage);
      this.showViewController(stage, undefined, false);
      return;
    }
    const top = this.topViewController();
    if (!top) {
      bar?.setCurrentSelectedIndex(this.tabs.defaultTabStage);
      this.showViewController(this.tabs.defaultTabStage, undefined, false);
      return;
    }
    showPage(top)
      .then(() => {
        if (!top.isFocused) top.focus();
        top.onTabBarTransiteFocus();
      })
      .catch((error: unknown) => Logger.error(`The page ${top.viewName} could not be shown again.`, error));
  }

  hideAllTabViewControllers(): void {
    for (const page of this.tabViewControllers.values()) {
      if (page.isViewVisible) page.viewManager?.hideViewForViewController(page);
    }
    const top = this.topViewController();
    if (top?.isFocused) top.resign();
  }

  /**
   * Called when the size of the screen has changed. Moves the visible tab bar to the lower edge, and stops its
   * animation.
   */
  private placeTabBar(): void {
    const node = this.tabBar?.node;
    if (!node?.isValid) engine.events.off(EngineEvent.Resize, this.placeTabBar, this);
    else if (this.isTabBarVisible) {
      engine.tweens.stopAllByTarget(node);
      node.y = this.initTabBarY;
    }
  }

  private get initTabBarY(): number {
    return this.tabBarDistance - this.tabBarParentHeight / 2;
  }

  private get tabBarParentHeight(): number {
    return this.tabBar?.node.parent?.height ?? 0;
  }

  hideTabBar(): void {
    const node = this.tabBar?.node;
    if (!node || !this.isTabBarVisible) return;
    this.isTabBarVisible = false;
    // The hidden tab bar ignores touches at once, so that the player can touch what is behind it before the animation
    // ends.
    node.inputPaused = true;
    engine.tweens.stopAllByTarget(node);
    tween(node)
      .delay(2 / 30)
      .to(0.4, { y: this.initTabBarY - HIDDEN_OFFSET }, { easing: 'quadIn' })
      .set({ active: false })
      .start();
  }

  showTabBar(): void {
    const node = this.tabBar?.node;
    if (!node || this.isTabBarVisible) return;
    this.isTabBarVisible = true;
    node.inputPaused = false;
    engine.tweens.stopAllByTarget(node);
    node.active = true;
    tween(node)
      .to(0.4, { y: this.initTabBarY }, { easing: 'quadOut' })
      .call(() => {
        const unlock = this.pendingUnlock;
        this.pendingUnlock = undefined;
        unlock?.();
      })
      .start();
  }

  protected get tabs(): BaseTabViewController {
    return this.viewController as BaseTabViewController;
  }

  /**
   * Runs a page change. The tab bar stays above the transition, unless the transition is a skeletal animation of an
   * event.
   */
  private async changePage(
    from: TabBarViewController | undefined,
    to: TabBarViewController,
    animating: boolean,
    transiteFn: () => Promise<void>,
  ): Promise<void> {
    this.isTransiting = true;
    const views = Entry.getManager(ViewManager);
    const curtain = Entry.getController('AnimationViewController');
    const change = TabViewControllerTransitionCoodinator.transite({
      from,
      to,
      animating,
      transiteFn: async () => {
        await transiteFn();
        this.isNewPageReady = true;
      },
      completeFn: () => {
        views?.resetViewLayer(this.tabs, 0);
        this.isTransiting = false;
        this.isNewPageReady = false;
        try {
          if (this.topViewController() === to) to.onTabBarTransiteFocus();
        } catch (error) {
          Logger.error(`The page ${to.viewName} is visible, but its onTabBarTransiteFocus() has failed.`, error);
        }
        this.finishChange();
      },
    });
    // `isCurtainSke` is only correct after the call of `transite()`, which selects the transition.
    if (!curtain?.isCurtainSke) views?.reorderViewLayer(this.tabs, ViewLayer.Animation);
    await change;
  }

  /**
   * Waits for the end of the current page change. Ignores other tabs that the player has touched. Call it before the
   * player leaves the module.
   */
  async finishPageChange(): Promise<void> {
    this.nextChange = undefined;
    this.tabBar?.clearPendingTouch();
    if (this.isTransiting) await new Promise<void>((come) => this.endCallbacks.push(come));
  }

  private finishChange(): void {
    for (const come of this.endCallbacks.splice(0)) come();
    const { nextChange } = this;
    this.nextChange = undefined;
    if (nextChange && this.tabBar?.isEnabled) nextChange();
    else this.tabBar?.handlePendingTouch();
  }
}

/**
 * Loads the code and the prefab of a page in advance. Returns a function that releases the prefab. Errors are ignored,
 * because `showPage` reports them.
 */
function preload(page: TabBarViewController): () => void {
  if (page.getView()?.isValid()) return () => undefined;
  const held = Entry.getManager(ViewManager)
    ?.holdTemplate(page)
    .catch(() => undefined);
  return () => void held?.then((letGo) => letGo?.());
}

/** Shows a page. Resolves when its pictures are loaded, or after a timeout. */
async function showWithPictures(page: TabBarViewController, arg?: unknown): Promise<void> {
  await showPage(page, arg);
  const view = page.getView();
  if (view?.isValid())
    await waitAtMost(PICTURES_TIMEOUT_SECONDS, 'The pictures of a page', fetchPictures(view.boundNode));
}

/** Shows a page. Rejects after an error, but resolves if the opening was cancelled. */
function showPage(page: TabBarViewController, arg?: unknown): Promise<void> {
  return new Promise((resolve, reject) => {
    const shown = (_opened?: boolean, error?: unknown) => (error ? reject(error) : resolve());
    if (page.viewManager) page.viewManager.showView(page, arg, shown);
    else resolve();
  });
}

function hidePage(page: TabBarViewController): void {
  if (page.isFocused) page.resign();
  if (page.isViewVisible) page.viewManager?.hideViewForViewController(page);
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.TAB_BAR_VIEW_FOCUS_CHANGED]: string;
  }
}
