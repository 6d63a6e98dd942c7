/*
 * Connects the daily tasks to the rest of the game when it is imported: pass screen, help window,
 * entrance, red dot, cell beside the orders, and automatic windows. The registered functions look
 * up their controllers at each call and compare optional results with `true` or `false`, so a
 * missing controller mostly means "do not show". Progress flows the other way: an order that is
 * handed in becomes an event for the tasks.
 */
import { registerEntrance } from '#activity/entrances/Entrance';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { playerLevel } from '#activity/playerLevel';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { TaskDetailType } from '#data/enums/TaskDetailType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientButtonType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { registerTrailingCell } from '#tasks/bar/sideCellRows';
import { orderHandedIn } from '#tasks/orderMoments';
import { BpPassCardViewTriggerType, rulesSeen } from '../MainLinePass';
import { registerPass } from '../registerPass';
import { BpTaskView } from './BpTaskView';
import type { TaskProgress } from './MainBPController';
import { MainLineBpPassCardView } from './MainLineBpPassCardView';

/* Registers the daily tasks and their pass. */

/** Preference with the Unix time of the last invitation. The next one comes at least three days later. */
const INVITED_KEY = 'main_bp_invited';
const PAUSE_SECONDS = 3 * 86_400;

const dailyTasks = () => Entry.getController('MainBPController');
const pass = () => Entry.getController('MainLineBpPassCardViewController');

registerPass('MainLineBpPassCard', {
  folder: 'remote/-activity/-mainLineBp/passcard/prefab',
  screen: MainLineBpPassCardView,
  helpWindow: 'MainLineBpPassCardRuleViewController',
  reminder: {
    popup: 'MainBpPassCardRemindViewTask',
    key: 'com.game.remind.mainbp',
    figure: { file: 'Snack', animation: 'idle' },
  },
});

registerHelpWindow('MainLineBpPassCardRuleView', {
  folder: 'remote/-activity/-mainLineBp/passcard/bprule',
  seenFlag: rulesSeen,
  run: pass,
  // Goes to the board in the callback of `hideView`, not beside it, so that the pass is closed
  // first.
  go: () => pass()?.hideView(() => dailyTasks()?.goToBoard()),
});

registerEntrance(ClientButtonType.MAIN_LINE_BP, {
  // All four conditions must hold. A missing controller passes the comparison with `groupId`, but
  // fails at `isOnline`.
  canShow: () =>
    dailyTasks()?.taskDatas.groupId !== '' &&
    dailyTasks()?.isOnline() === true &&
    pass()?.levelOK === true &&
    SDKManager.Pay.hasPay,
  onClick: () => pass()?.showView(BpPassCardViewTriggerType.CLICKICON),
  countDown: () => pass()?.getOnlineTime() ?? 0,
  isOver: () => dailyTasks()?.isEndShow() ?? false,
  redDot: RedDotType.MainLineBp,
});

RedDotManager.setCondition(RedDotType.MainLineBp, () => dailyTasks()?.RefreshFlag ?? false);

registerTrailingCell({
  cell: BpTaskView,
  boards: [BoardType.MAIN, BoardType.CUP],
  // `isOpenCanPlay` becomes false when the days for tasks are over, while `isOnline` stays true
  // for the time of the rewards. The cell therefore disappears before the entrance has to.
  isWanted: () => dailyTasks()?.isOpenCanPlay() === true && pass()?.getFinishAll() === false,
});

// Orders from boards other than the main and cup boards do not count. Each accepted order adds 1
// to the tasks of the order type.
orderHandedIn.attach('MainBPController', (_order, board) => {
  if (board !== BoardType.MAIN && board !== BoardType.CUP) return;
  const progress: TaskProgress = { count: 1, type: TaskDetailType.OREDER };
  Entry.getManager(EventManager)?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, progress);
});

registerPopup('MainBpFirstEnterTask', {
  view: 'MainLineOpenPanelViewController',
  // No further automatic window follows, because the game opens the board if the player accepts.
  flowAction: 'endWhenClosed',
  isInvitation: () => true,
  // The checks use the group that `drawGroup` returns, the player's level, whether the player has
  // entered before, and the time since the last invitation. Exactly 259,200 seconds after it, the
  // next one is due.
  isDue() {
    const rules = dailyTasks();
    return (
      rules?.isUserMatchCondition(rules.drawGroup()) === true &&
      playerLevel() >= rules.canPlayLevelLimit &&
      rules.isPlayerFirstEnter() &&
      TickManager.timestamp - PrefUtils.getInt(INVITED_KEY) >= PAUSE_SECONDS
    );
  },
  open() {
    // Stored when the window opens, not when the player accepts, so a refused invitation also
    // starts the pause of three days.
    PrefUtils.setInt(INVITED_KEY, TickManager.timestamp);
    return Entry.getController('MainLineOpenPanelViewController')?.showView();
  },
});

registerPopup('MainLineWelcomeViewTask', {
  view: 'MainLineWelcomeBackViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => {
    const view = Entry.getController('MainLineWelcomeBackViewController');
    // `popUp` sets `HasPopUp`, so the window comes once per start of the game. Unlike the window
    // about new tasks below, it also needs `isRemedy`.
    return view?.HasPopUp === false && dailyTasks()?.RefreshFlag === true && dailyTasks()?.taskDatas.isRemedy === true;
  },
  open: () => Entry.getController('MainLineWelcomeBackViewController')?.popUp(),
});

registerPopup('MainLineUnlockViewTask', {
  view: 'MainLineUnlockViewController',
  flowAction: 'goOnWhenClosed',
  // An undefined controller is not `false`, so the window is not due without its controller.
  isDue: () =>
    Entry.getController('MainLineUnlockViewController')?.HasPopUp === false && dailyTasks()?.RefreshFlag === true,
  open: () => Entry.getController('MainLineUnlockViewController')?.popUp(),
});

/**
 * Lets `Entry.getController` accept this name with the right type. It adds nothing at run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    MainLineBpPassCardRuleViewController: HelpWindowController;
  }
}
