/*
 * Passes requests for the tabs of one module on to its view, and decides from the player's level
 * and the available controllers which tabs are unlocked. The view is reached through
 * `this.view?.`, so a call made before the view exists does nothing or returns a neutral value
 * such as false, -1 or undefined. `enter` shows the view before it opens a page, and `exit` hides
 * the view, then the pages. Subclasses add their own steps through `onEnter` and `onExit`.
 */
import type { TabBarViewController, TabPages } from '#common/tabs/TabBarViewController';
import { TabStage } from '#common/tabs/TabStage';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { Point, Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BaseTabView } from './BaseTabView';

/** Controllers of the tabs that are locked for new players. */
const TAB_CONTROLLERS = {
  [TabStage.Cup]: 'CupListViewController',
  [TabStage.Card]: 'CardViewController',
  [TabStage.Rank]: 'TabRankViewController',
} as const;

/** Controller for the tabs of one module. */
export abstract class BaseTabViewController<V extends BaseTabView = BaseTabView>
  extends BaseViewController<V>
  implements TabPages
{
  /** Tab that opens if the module has no open page yet. */
  defaultTabStage = TabStage.Room;

  /**
   * Runs as soon as `showView` has been called, so an override can't rely on the view being shown
   * already. An error thrown here before that point makes `enter` reject.
   */
  onEnter(): void {}
  onExit(): void {}

  get cupLevelLimit(): number {
    return packNumber('cupLevel');
  }

  /**
   * The config key says league, not rank, so a search for the tab's name alone won't find this
   * limit.
   */
  get rankLevelLimit(): number {
    return packNumber('leagueLevel');
  }

  get cardLevelLimit(): number {
    return packNumber('cardLevel');
  }

  /**
   * Undefined means that the tab has no level limit, which is different from a limit of 0.
   */
  levelLimitAt(stage: TabStage): number | undefined {
    if (stage === TabStage.Cup) return this.cupLevelLimit;
    if (stage === TabStage.Card) return this.cardLevelLimit;
    return stage === TabStage.Rank ? this.rankLevelLimit : undefined;
  }

  /**
   * The `in` test comes first, so a tab without an entry, such as the room, gives false without a
   * controller lookup.
   */
  hasFeature(stage: TabStage): boolean {
    return (
      stage in TAB_CONTROLLERS &&
      Entry.getController(TAB_CONTROLLERS[stage as keyof typeof TAB_CONTROLLERS]) !== undefined
    );
  }

  /**
   * The limit itself is enough: with a limit of 20, level 20 passes and level 19 fails. A player
   * at that level still needs the controller to exist.
   */
  get isCupTabUnlocked(): boolean {
    return this.level >= this.cupLevelLimit && this.hasFeature(TabStage.Cup);
  }

  get isRankTabUnlocked(): boolean {
    return this.level >= this.rankLevelLimit && this.hasFeature(TabStage.Rank);
  }

  /** True if the player can open the album page. False while the tutorial that unlocks its tab is due. */
  get isCardTabUnlocked(): boolean {
    const guide = Entry.getManager('GuideManager');
    if (this.level < this.cardLevelLimit || !this.hasFeature(TabStage.Card)) return false;
    // Without a guide manager the optional call gives undefined, so the tab counts as unlocked.
    return !guide?.isCheckerSatisfied('ClickCardTabChecker');
  }

  get topViewController(): TabBarViewController | undefined {
    return this.view?.topViewController();
  }

  /**
   * The value is -1 as long as there is no view.
   */
  get currentTabBarStage(): number {
    return this.view?.currentTabBarStage() ?? -1;
  }

  get isChangingPage(): boolean {
    return this.view?.isTransiting ?? false;
  }

  isInTabBarStage(stage: TabStage): boolean {
    return this.currentTabBarStage === stage;
  }

  /**
   * Resolves after the page has been requested, not when it is visible. It waits for the callback
   * of `showView`, so no page opens if that callback never comes.
   */
  async enter(stage?: TabStage): Promise<void> {
    await new Promise<void>((shown) => {
      this.showView(undefined, () => shown());
      this.onEnter();
    });
    await delayPromise(0.1);
    this.showCurrentViewController(stage);
  }

  /**
   * Waits for the end of the current page change, and cancels the next one. Call it before the player leaves the
   * module.
   */
  async finishPageChange(): Promise<void> {
    await this.view?.finishPageChange();
  }

  exit(): void {
    this.hideView();
    this.hideAllViewControllers();
    this.onExit();
  }

  /** Opens the page of a tab. Returns true if the tab bar can select the tab. The page becomes visible later. */
  showViewController(stage: TabStage, arg?: unknown, animated = true): boolean {
    return this.view?.showViewController(stage, arg, animated) ?? false;
  }

  bringTabBarToVision(): void {
    this.view?.showTabBar();
  }

  getTabBarOutOfVision(): void {
    this.view?.hideTabBar();
  }

  selectTabBarItemAtStage(stage: TabStage, animated = false): void {
    this.view?.selectTabBarItem(stage, animated);
  }

  popFocusViewController(): void {
    this.view?.popFocusViewController();
  }

  focusTopViewController(): void {
    const top = this.topViewController;
    // The focus check makes repeated calls harmless, because a focused page isn't focused again.
    if (top && !top.isFocused) top.focus();
  }

  resignTopViewController(): void {
    const top = this.topViewController;
    if (top?.isFocused) top.resign();
  }

  playTabBarItemHeartbeatAtIndex(stage: TabStage): void {
    this.view?.playTabBarItemHeartbeatAtIndex(stage);
  }

  playTabBarItemUnlockAnimationAtIndex(stage: TabStage): Promise<void> {
    // Without a view the promise is already resolved, so a caller that awaits the animation isn't
    // held up.
    return this.view?.playTabBarItemUnlockAnimationAtIndex(stage) ?? Promise.resolve();
  }

  unlockBarItemAtIndex(stage: TabStage): void {
    this.view?.unlockBarItemAtIndex(stage);
  }

  startCountDownTimer(stage: TabStage, seconds: number): void {
    // Zero or less never reaches the view, so this method can't be used to clear a running
    // countdown.
    if (seconds > 0) this.view?.startCountDownTimer(stage, seconds);
  }

  getTabBarItemIconWorldPosition(stage: TabStage): Point | undefined {
    return this.view?.getTabBarItemIconWorldPosition(stage);
  }

  getTabBarItemWorldRect(stage: TabStage): Rect | undefined {
    return this.view?.getTabBarItemWorldRect(stage);
  }

  tryExecuteTabUnlockGuide(stage: TabStage, checker: string, callback?: (started: boolean) => void): boolean {
    // If there is no view, the result is false and `callback` is never called.
    return this.view?.tryExecuteTabUnlockGuide(stage, checker, callback) ?? false;
  }

  showCurrentViewController(stage?: TabStage): void {
    this.view?.showCurrentTabViewController(stage);
  }

  hideAllViewControllers(): void {
    this.view?.hideAllTabViewControllers();
  }

  showCustomTips(stage: TabStage): void {
    this.view?.showCustomTips(stage);
  }

  get level(): number {
    // Read again at each call, so the unlock checks follow a level-up at once. Until the player
    // data manager exists, level 1 is assumed.
    return PlayerManager.instance?.userData.playerData.level ?? 1;
  }
}
