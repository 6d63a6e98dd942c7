/*
 * Hands callbacks and settings to the registries for entrances, board switching, order reports,
 * payouts, help windows and rankings when the module loads. The callbacks find controllers and
 * managers through `Entry` at the moment they run, so a missing one leads to undefined or a
 * default instead of an error. Two ids steer them: `limitCupId` names the event's cup that the
 * large button and the board switch open, while `current()` names the cup in play, on which the
 * pictures, the help flag and the pass depend.
 */
import { registerCenterEvent } from '#activity/entrances/center/centerEvents';
import { registerEntrance } from '#activity/entrances/Entrance';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { prefetchRequested } from '#common/prefetchRequested';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { TabStage } from '#common/tabs/TabStage';
import { BoardType } from '#framework/constants/BoardType';
import { ClientButtonType, EventName, GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { registerPass } from '#pass/registerPass';
import { SDKManager } from '#platform/SDKManager';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { BoardChangeType, type BoardSwitch, eventBoardSwitch } from '#tasks/bar/BoardChangeView';
import { orderReported } from '#tasks/orderMoments';
import { registerOrderShare } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { CupPassView } from './CupPassView';
import { reportOrder } from './reportOrder';

/* Registers the cups with other parts of the game, such as the entrances, the orders and the pass. */

const rules = () => Entry.getController('CupController');
const pass = () => Entry.getController('SummerPasscardViewController');
const tabs = () => Entry.getManager('TabBarManager');
const list = () => Entry.getController('CupListViewController');
const current = () => rules()?.userCupData?.curCupId ?? '';
const showBoard = () => tabs()?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Board, true);

// A missing controller also yields undefined, so the condition is false until the controller
// exists.
RedDotManager.setCondition(RedDotType.NewChallenge, () => rules()?.getFristCupData() !== undefined);

prefetchRequested.attach('CupController', (add) => {
  if (rules()?.levelValid) add('remote/-cup/cuplist');
});

/**
 * The large button does not show this event while the tutorial for the tab of the cups is due, because players should
 * see the list of cups first.
 */
registerCenterEvent(EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP, {
  // The strict comparison turns a missing controller into false. A missing `GuideManager` does not
  // hide the button, because the negation of undefined is true.
  isVisible: () =>
    rules()?.isActivityOpen === true && !Entry.getManager('GuideManager')?.isCheckerSatisfied('ClickCupTabChecker'),
  onClick() {
    const cup_id = rules()?.limitCupId ?? '';
    const report = { activity_name: 'levelChallenge', cup_id };
    // Sent before either branch acts, so it names the module in which the player clicked, and a
    // click is reported even if there is no cup to join.
    trackEvent(tabs()?.isInCupModule ? 'big_button_join_board' : 'big_button_join_activity', report);
    if (tabs()?.isInCupModule) {
      // Starts the event's cup if its time limit is not running. The player may have entered it before the event
      // started.
      if (rules()?.isInLimitCupScene()) list()?.begin(cup_id);
      showBoard();
    } else if (cup_id) void list()?.join(cup_id);
  },
});

orderReported.attach('CupController', reportOrder);

// The arrow function delays reading `switchToCup`, which is declared below. Passing the constant
// directly would throw while the module loads.
eventBoardSwitch.attach('CupController', () => (rules()?.inLimitCupActivity ? switchToCup : undefined));
const switchToCup: BoardSwitch = {
  type: BoardChangeType.CUP,
  go() {
    // Read again when the switch is used, because the cup may have changed since the switch was
    // offered.
    const cupId = rules()?.limitCupId;
    if (!cupId) return;
    // The promise is not awaited, so the click is tracked at once, even if opening the board fails
    // later.
    tabs()
      ?.switchBetween(GameModule.Main, GameModule.Cup, cupId, TabStage.Board)
      .catch((error: unknown) => Logger.error(`The board of the cup ${cupId} could not be opened.`, error));
    trackEvent('mainboard_shift_click');
  },
};

// ---- Entrances beside the room of a cup

registerEntrance(ClientButtonType.CUP_PASS, {
  canShow: () => SDKManager.Pay.hasPay && (pass()?.isOpen ?? false),
  onClick: () => pass()?.showView(),
  redDot: RedDotType.SummerPasscard,
});
registerEntrance(ClientButtonType.CUP_RANK, {
  canShow: () => isEventPlayed(),
  onClick: () => Entry.getController('CupRankViewController')?.showView(),
});
registerEntrance(ClientButtonType.CUP_TASK, {
  canShow: () => isEventPlayed(),
  onClick: () => Entry.getController('CupIntroViewController')?.showViewWithType(),
});

/**
 * Both getters must be truthy: the event is running and its own cup is in play. The fallback
 * applies only if the controller is missing.
 */
const isEventPlayed = () => (rules()?.inLimitCupActivity && rules()?.isInLimitCupScene()) ?? false;

// ---- Pass and ranking

registerPass('SummerPasscard', {
  folder: 'remote/-passcard/-summerpasscard/main/prefab',
  screen: CupPassView,
  redDot: RedDotType.SummerPasscard,
  cell: {
    name: 'SummerPassEntrance',
    template: 'remote/-cup/entrance/prefab/summer_pass_entrance',
    boards: [BoardType.CUP],
    // A getter, so that the picture follows a change of cup. A plain property would keep the id
    // from load time. For the cup id 12, the result is `cup_pass_12`.
    get points() {
      return `cup_pass_${current()}`;
    },
  },
  // Turns an empty id into undefined, so that no cup is distinct from a cup with an id.
  cup: () => current() || undefined,
  helpWindow: 'SummerRuleViewController',
  ranking: 'CupRankViewController',
  openPlayPage: showBoard,
  offerFigure: { file: 'CrownPopUp', animation: 'idle' },
});

registerOrderShare({
  type: TaskRewardType.CupPassValue,
  get picture() {
    return `cup_pass_${current()}`;
  },
  isGiven: () => tabs()?.isInCupModule ?? false,
  giveShare: (share) => pass()?.addOrderPoints(share),
});
registerOrderShare({
  type: TaskRewardType.Cup,
  // An unknown cup gets neither the flag nor the window. The flag is set before the window is
  // queued, so it does not depend on the window being shown.
  giveShare({ goodId: cupId, payout }) {
    const cup = rules()?.userCupData?.getCupData(cupId);
    if (!cup) return;
    cup.isCupTaken = true;
    payout.showLater(() => Entry.getController('GetCupViewController')?.showView({ cupId }));
  },
});

/**
 * Stores whether the player has seen the help window of the event's cup. The help windows of other cups always count as
 * seen.
 */
const rulesSeen = {
  // Contains the cup id, so each cup has its own flag: `cupActivity12` for the cup 12. Changing
  // the prefix would make players' stored flags unreachable.
  get key() {
    return `cupActivity${current()}`;
  },
  // The stored flag is read only in the event's cup. A missing controller counts as seen.
  get isSeen() {
    return !rules()?.isInLimitCupScene() || PrefUtils.getBool(this.key);
  },
  mark() {
    PrefUtils.setBool(this.key, true);
  },
};

registerHelpWindow('SummerRuleView', {
  folder: 'remote/-passcard/-summerpasscard/rule',
  seenFlag: rulesSeen,
  run: () => ({ endOpenTime: rules()?.curCupData?.endTime ?? 0 }),
  report: () => ({ activity_name: 'levelChallenge', cup_id: current() }),
  // Closes the view of the pass before the tab changes, so that it does not stay open over the
  // board.
  go() {
    pass()?.hideView();
    showBoard();
  },
});

registerRanking('Cup', {
  rulesSeenKey: 'cup_first_open',
  scrollEvent: EventName.CUP_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP],
  yesterdayOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  opening: { report: 'levelChallenge_rank_open', withGroup: true },
});

/**
 * Adds types only and produces no code at run time. The key must match the `helpWindow` name given
 * to the pass above.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    SummerRuleViewController: HelpWindowController;
  }
}
