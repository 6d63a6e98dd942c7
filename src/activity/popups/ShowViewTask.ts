import { isCurtainDown, isInRoom, isOnTab, isScreenClear } from '#activity/playerLocation';
import { isPlayerIdle, recordAutomaticWindow } from '#board/registry/automaticWindows';
import { TabStage } from '#common/tabs/TabStage';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Task, type TaskComplete } from '#framework/async/Task';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { ViewAction, ViewManager, type ViewWatcher } from '#framework/views/ViewManager';
import { GuideManager } from '#guide/GuideManager';
import { noteClosed, wasClosed } from './closedInvitations';
import type { Popup, ScriptedPopup, WindowPopup } from './Popup';
import { NOT_DUE, noteReason } from './reasons';

/** Tutorials of new tabs. While one of these tutorials is due, most windows do not open automatically. */
const TAB_GUIDES = ['ClickCardTabChecker', 'ClickCupTabChecker', 'ClickRankTabChecker'];
/** Seconds until the task checks the screen again, both before a window opens and while it is open. */
const CHECK_INTERVAL_SECONDS = 0.5;
/** If a script does not end, the flow continues after this many checks in a row in which `isScreenClear()` was true. */
const MAX_QUIET_CHECKS = 60;
/** Windows wait at most this long for the first page, because it may fail to load. */
const MAX_PAGE_WAIT_SECONDS = 60;
/**
 * Seconds until another event may invite the player: `room` while the player is in the room, `board` everywhere else.
 */
const INVITATION_PAUSE_SECONDS = { room: 120, board: 480 } as const;

/**
 * One step of a flow: waits until the screen is free and the player is idle, then opens a window or runs a script if it
 * is due. If this fails, the flow continues.
 */
export class ShowViewTask extends Task {
  private static current: ShowViewTask | undefined;
  /** Value of `engine.time` when an event last invited the player. */
  private static lastInvitationTime: number | undefined;
  /** Value of `engine.time` when a task found no page. undefined if there was a page at the last check. */
  private static pageMissingSince: number | undefined;
  private isOpen = (): boolean => true;
  /**
   * Set when the window has become due: the page on which the player was, and whether `watchOtherOpenings()` has seen
   * the window open since then.
   */
  private firstCheck: { readonly page: unknown; wasOpened: boolean } | undefined;
  private releaseTemplate: (() => void) | undefined;
  private stopWatching: (() => void) | undefined;

  /** `isSilent` hides the loading sign while the window opens. */
  constructor(
    name: string,
    private readonly popup: Popup,
    private readonly isSilent = false,
  ) {
    super();
    this.name = name;
  }

  predicate(): boolean {
    let reason: string | undefined;
    try {
      reason = this.findReasonAgainst();
    } catch (error) {
      Logger.error(`Failed to check whether the window "${this.name}" is due.`, error);
      reason = 'the check whether it is due has failed';
    }
    noteReason(this.name, reason ?? 'it opens');
    return !reason;
  }

  /**
   * Waits as long as `findObstacle()` returns a reason, then opens the window. If the window is not due, the flow
   * continues.
   */
  override execute(complete?: TaskComplete, stopRequest?: () => void): void {
    this.setCompleteCallback(complete);
    if (this.isStopped) return;
    const reason = findObstacle();
    if (reason) {
      noteReason(this.name, `it waits, ${reason}`);
      Entry.getManager(TimerManager)?.delayCall(CHECK_INTERVAL_SECONDS, () => this.execute(complete, stopRequest));
      return;
    }
    const isDue = this.predicate();
    this.stopWatching?.();
    if (!isDue) {
      this.releaseHeldTemplate();
      this.onExecuteComplete(true);
    } else if (this.firstCheck) super.execute(complete, stopRequest);
    else {
      this.firstCheck = { page: currentPage(), wasOpened: false };
      const controller = 'view' in this.popup && Entry.getControllerByName(this.popup.view, BaseViewController);
      // After the download, calls `execute()` again, because the player may be busy or on another page by then.
      if (controller && needsDownload(controller)) {
        this.watchOtherOpenings(controller);
        void this.downloadWindow(controller).then(() => this.execute(complete, stopRequest));
      } else super.execute(complete, stopRequest);
    }
  }

  private async downloadWindow(controller: BaseViewController): Promise<void> {
    try {
      this.releaseTemplate = await Entry.getManager(ViewManager)?.holdTemplate(controller);
    } catch {
      // Ignores the error, because the download is tried again when the window opens.
    }
    if (this.isStopped) this.releaseHeldTemplate();
  }

  /**
   * Sets `wasOpened` if something else shows the window before this task does, so that it is not opened twice. Does
   * nothing for shared windows.
   */
  private watchOtherOpenings(controller: BaseViewController): void {
    const { firstCheck, popup } = this;
    if (!firstCheck || !('view' in popup) || popup.isShared) return;
    const watcher: ViewWatcher = (_, action) => {
      if (action === ViewAction.Show) firstCheck.wasOpened = true;
    };
    const views = Entry.getManager(ViewManager);
    views?.observeOnViewAction(controller, watcher);
    this.stopWatching = () => views?.observeOffViewAction(controller, watcher);
  }

  private releaseHeldTemplate(): void {
    this.releaseTemplate?.();
    this.releaseTemplate = undefined;
  }

  /**
   * Returns why the window can't open, or undefined. `isDue` can count how often the window was shown. So it is called
   * last, and only at the first check.
   */
  private findReasonAgainst(): string | undefined {
    const { popup } = this;
    const early = popup.isUrgent ? undefined : findTutorialInTheWay();
    if (early) return early;
    if (popup.isInvitation?.() && this.isInvitationTooEarly)
      return 'another event has invited the player a short while ago';
    if (popup.isInvitation?.() && wasInvitationClosed(popup)) return 'the player has closed the invitation before';
    if (!this.firstCheck) return popup.isDue() ? undefined : NOT_DUE;
    if (this.firstCheck.wasOpened) return 'the player has already opened it';
    return popup.isUrgent || this.firstCheck.page === currentPage() ? undefined : 'the player has gone to another page';
  }

  protected async onExecute(): Promise<void> {
    ShowViewTask.current = this;
    if (this.popup.isInvitation?.()) ShowViewTask.lastInvitationTime = engine.time;
    recordAutomaticWindow();
    this.hideLoadingSign(true);
    try {
      if ('run' in this.popup) await this.runScript(this.popup);
      else await this.open(this.popup);
    } catch (error) {
      Logger.error(`The automatic window "${this.name}" could not be opened.`, error);
      this.finishTurn(true);
    }
  }

  protected override onStop(): void {
    this.endTurn();
  }

  /** Runs a script. If it does not end, the flow continues after the screen has been free for a while. */
  private async runScript({ run }: ScriptedPopup): Promise<void> {
    const timers = Entry.getManager(TimerManager);
    let quietChecks = 0;
    const checkTimer = timers?.loopCall(CHECK_INTERVAL_SECONDS, CHECK_INTERVAL_SECONDS, () => {
      quietChecks = isScreenClear() ? quietChecks + 1 : 0;
      if (quietChecks < MAX_QUIET_CHECKS) return;
      Logger.warn(`The script "${this.name}" shows nothing and does not end. The next windows no longer wait for it.`);
      this.finishTurn(true);
    });
    this.stopWatching = () => {
      if (checkTimer) timers?.cancel(checkTimer);
    };
    this.finishTurn(await run());
  }

  private async open(popup: WindowPopup): Promise<void> {
    const controller = Entry.getControllerByName(popup.view, BaseViewController);
    if (!controller) {
      this.finishTurn(true);
      return;
    }
    this.watch(controller, popup, popup.isInvitation?.() ?? false);
    const result = popup.open
      ? await popup.open(() => this.finishTurn(popup.flowAction === 'goOnWhenClosed'))
      : controller.showView();
    if (result === false || !this.isOpen()) this.finishTurn(true);
    else if (popup.flowAction === 'endAtOnce') this.onExecuteComplete(false);
  }

  private watch(controller: BaseViewController, { flowAction }: WindowPopup, isInvitation: boolean): void {
    const views = Entry.getManager(ViewManager);
    const timers = Entry.getManager(TimerManager);
    const watcher: ViewWatcher = (_, action) => {
      this.hideLoadingSign(false);
      if (action === ViewAction.Show && flowAction === 'endWhenOpened') this.onExecuteComplete(false);
      if (action === ViewAction.ShowFail) this.finishTurn(true);
      if (action !== ViewAction.Hide) return;
      if (isInvitation) noteClosed(controller);
      this.finishTurn(flowAction === 'goOnWhenClosed');
    };
    this.isOpen = () => views?.isShowing(controller) ?? false;
    views?.observeOnViewAction(controller, watcher);
    const checkTimer = timers?.loopCall(CHECK_INTERVAL_SECONDS, CHECK_INTERVAL_SECONDS, () => {
      if (!this.isOpen()) this.finishTurn(true);
    });
    this.stopWatching = () => {
      views?.observeOffViewAction(controller, watcher);
      if (checkTimer) timers?.cancel(checkTimer);
    };
  }

  /** Ends this task. `goesOn` is true if the flow can continue with the next window. */
  private finishTurn(goesOn: boolean): void {
    this.endTurn();
    this.onExecuteComplete(goesOn);
  }

  static get isAnyOpen(): boolean {
    return ShowViewTask.current?.isOpen() ?? false;
  }

  /** Returns true while the first page of the game or of a cup is missing, but only for `MAX_PAGE_WAIT_SECONDS`. */
  static checkPageMissing(): boolean {
    const tabs = Entry.getManager('TabBarManager')?.currentTabViewController;
    if (!tabs || tabs.topViewController) {
      ShowViewTask.pageMissingSince = undefined;
      return false;
    }
    ShowViewTask.pageMissingSince ??= engine.time;
    return engine.time - ShowViewTask.pageMissingSince < MAX_PAGE_WAIT_SECONDS;
  }

  /** True if the last invitation was a short while ago. */
  private get isInvitationTooEarly(): boolean {
    const last = ShowViewTask.lastInvitationTime;
    const pause = isInRoom() ? INVITATION_PAUSE_SECONDS.room : INVITATION_PAUSE_SECONDS.board;
    return last !== undefined && engine.time >= last && engine.time - last < pause;
  }

  private hideLoadingSign(isHidden: boolean): void {
    const views = Entry.getManager(ViewManager);
    if (views && this.isSilent) views.showRemoteLoading = !isHidden;
  }

  private endTurn(): void {
    this.releaseHeldTemplate();
    this.hideLoadingSign(false);
    if (ShowViewTask.current === this) ShowViewTask.current = undefined;
    this.stopWatching?.();
    this.stopWatching = undefined;
  }
}

const currentPage = (): unknown => Entry.getManager('TabBarManager')?.currentTabViewController?.topViewController;

/** True if the window has no nodes yet, and either its code is not loaded or its prefab is in a remote bundle. */
function needsDownload(controller: BaseViewController): boolean {
  if (controller.getView()?.isValid()) return false;
  const code = controller.vm_load();
  if (code) {
    // Ignores the error here, because `downloadWindow()` requests the code again.
    code.catch(() => {});
    return true;
  }
  controller.vm_init();
  return Entry.getManager(AssetsManager)?.isRemoteAsset(controller.getView()?.viewPrefabPath ?? '') ?? false;
}

function wasInvitationClosed(invitation: Popup): boolean {
  const controller = 'view' in invitation && Entry.getControllerByName(invitation.view, BaseViewController);
  return controller ? wasClosed(controller) : false;
}

/** Returns why an automatic window must wait, as a text for the log. undefined if it need not wait. */
function findObstacle(): string | undefined {
  if (ShowViewTask.isAnyOpen) return 'another automatic window is open';
  if (!isScreenClear()) return 'a window is open, or something is being built';
  if (isCurtainDown()) return 'a transition covers the screen';
  if (ShowViewTask.checkPageMissing()) return 'no page is open yet';
  return isPlayerIdle() ? undefined : 'the player is busy';
}

/** Returns why tutorials prevent most automatic windows now, as a text for the log. undefined if they don't. */
function findTutorialInTheWay(): string | undefined {
  const guides = Entry.getManager(GuideManager);
  if (!guides) return undefined;
  if (guides.isGuideLevelSatisfied() || !guides.isGuideCheckerExecuted('RookieChecker')) {
    return 'the player is still learning the game';
  }
  const coming = TAB_GUIDES.find((name) => guides.isCheckerSatisfied(name));
  if (coming) return `the tutorial ${coming} is about to start`;
  if (isLeagueNew(guides)) return 'the league is about to show its explanation';
  return guides.isExecuting() ? 'a tutorial is running' : undefined;
}

/** True if the player is in the league and has not seen its tutorial yet. */
const isLeagueNew = (guides: GuideManager): boolean =>
  isOnTab(TabStage.Rank) && !guides.isGuideCheckerExecuted('TabRankRuleChecker');
