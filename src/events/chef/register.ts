/*
 * Connects the chef event to the shared systems of the game when the module is imported. The
 * registrations hand over callbacks that look up the controllers at each call, so they follow the
 * current state of the event and not the state at import. The conditions treat a missing
 * controller as an event that is not joined, not playable or not open. The play buttons of the
 * pass, its help window and the ranking lead to the kitchen through one common function.
 */
import { registerCenterEvent } from '#activity/entrances/center/centerEvents';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInMainModule, isMasked, isOnTab } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { boardEntered } from '#board/boardMoments';
import { isChefBoardItem } from '#board/items/itemRows';
import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { TabStage } from '#common/tabs/TabStage';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent, takeItemForOtherBoard } from '#data/saveMoments';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { BoardChangeType, type BoardSwitch, eventBoardSwitch } from '#tasks/bar/BoardChangeView';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { canOpenNextRun } from '#tasks/bar/timedOrders';
import { orderReported, orderRewarded } from '#tasks/orderMoments';
import { registerOrderShare, starsPerPoint } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { attachTimedRounds } from '../looporder/attachTimedRounds';
import { ChefExchangePowerView } from './ChefExchangePowerView';
import { ChefLimitedOrderTaskWait } from './ChefLimitedOrderTaskWait';
import { reportOrder } from './reportOrder';

/* Registers the cooking contest with the boards, the order bar, the entrances, the pass and the ranking. */

const NAME = 'ChefController';
const EVENT = EnActivityType.ACTIVITY_TYPE_CHEF;
const FOLDER = 'remote/-activity/-chef';

const rules = () => Entry.getController(NAME);
const pass = () => Entry.getController('ChefPassCardViewController');
const invitation = () => Entry.getController('ChefRuleViewController');
const kitchen = () => Entry.getController('ChefBoardViewController');
const isJoined = () => rules()?.isParticipated ?? false;
/**
 * Shared by the reports on opening the rule window and on joining, so both send the same fields.
 * The number is the current pass value, or 0 without a pass controller.
 */
const cookReport = () => ({ activity_name: 'cook', current_item_num: pass()?.passCardValue ?? 0 });

// In these handlers `&&` works as a filter: the call on the right runs only for the matching
// board, resource or order type.
boardEntered.attach(NAME, (board) => board === BoardType.CHEF && rules()?.join());
resourceSpent.attach(NAME, (type, amount) => type === ResourceType.Power && rules()?.onPowerConsume(amount));
// Answers false for an item that does not belong to the chef board, and also if there is no
// controller. Otherwise takeItem decides.
takeItemForOtherBoard.attach(NAME, (id, count) => isChefBoardItem(id) && (rules()?.takeItem(id, count) ?? false));
orderRewarded.attach(NAME, ({ taskType }) => taskType === TaskType.ChefTask && rules()?.tryStartLoadTask());
orderReported.attach(NAME, reportOrder);
// Passes the lookup function itself, not its result, so the controller is not fetched at this
// point.
attachTimedRounds(NAME, rules);

// ---- Entrances, windows, and cells of the order bar

registerCenterEvent(EVENT, {
  isVisible: () => isInMainModule() && rules()?.canShowBoard() === true,
  // The level check comes first: if it fails, the invitation does not open.
  onClick: () => rules()?.checkLevelCanPlayAndShowTip() && invitation()?.showView(),
});

registerOpeningPage('ChefRuleView', {
  folder: `${FOLDER}/rule`,
  event: EVENT,
  popup: 'ChefRuleTask',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.userChefData, 'autoShow'),
    hidesCloseButton: true,
    // The invitation waits until the player is on the room tab with nothing covering it, and the
    // event can be played.
    isDue: () => isOnTab(TabStage.Room) && !isMasked() && (rules()?.isPlayable ?? false),
    go() {
      trackEvent('activity_join_btn', cookReport());
      kitchen()?.showView();
    },
    entersAutomatically: true,
  },
  endContent: {
    seenFlag: seenInRecord(() => rules()?.userChefData, 'hadSettle'),
    // After the end of play, this window does not open automatically.
    isDue: () => false,
    // Shows the pass value as the number of hats, for example "×12", or "×0" without a pass
    // controller.
    getNodeValues: () => ({ hats: `×${pass()?.passCardValue ?? 0}` }),
    replacesInvitation: true,
  },
  onShown() {
    trackEvent('activity_rule_open', cookReport());
    return startGuide('checkChefActivityBeginGuide');
  },
});

// The arrow function reads `switchToMainBoard` only when it is called, so the constant may be
// declared below. Attaching the value directly would throw, because it is not initialized yet.
eventBoardSwitch.attach(NAME, () => (rules()?.isPlayable ? switchToMainBoard : undefined));
const switchToMainBoard: BoardSwitch = {
  type: BoardChangeType.CHEF,
  go() {
    kitchen()?.toMainBoard();
    // The amount of power goes into the report, with 0 if there is no player data.
    const tili_num = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0;
    trackEvent('board_change_btn_click', { tili_num });
  },
};

registerSideCell({
  cell: ChefExchangePowerView,
  boards: [BoardType.MAIN],
  // Both conditions matter: a player who has joined loses the cell when the event is no longer
  // playable, and a playable event shows none before the player joins.
  isWanted: () => isJoined() && rules()?.isPlayable === true,
});

registerSideCell({
  cell: ChefLimitedOrderTaskWait,
  boards: [BoardType.CHEF],
  isWanted: () => canOpenNextRun(BoardType.CHEF),
});

registerPopup('ChefPowerConvertViewTask', {
  view: 'ChefOverViewController',
  flowAction: 'goOnWhenClosed',
  // Opens only while there are unclaimed stars, so it stops being due once their number is 0.
  isDue: () => isInMainModule() && isOnTab(TabStage.Room) && (rules()?.unclaimedStars ?? 0) > 0,
});

// ---- Pass and ranking

registerOrderShare({
  type: TaskRewardType.ChefPassValue,
  picture: 'icon_hat',
  // Rounded up, so a single star already earns a whole point. With 10 stars per point, 21 stars
  // give ceil(2.1) = 3, and no stars give 0.
  amount: ({ stars }) => Math.ceil(stars / starsPerPoint('chefStarsPerPoint')),
  // Orders from other boards add nothing to the pass, and neither do orders finished when the
  // event is not playable.
  isGiven: (board) => board === BoardType.CHEF && (rules()?.isPlayable ?? false),
  giveShare: (share) => pass()?.addOrderPoints(share),
});

/**
 * Hides the pass before the kitchen opens, so the pass page does not stay open along with it. The
 * call does no harm if the player comes from another page.
 */
const openKitchen = () => {
  pass()?.hideView();
  kitchen()?.showView();
};

registerPass('ChefPassCard', {
  folder: `${FOLDER}/passcard/prefab`,
  redDot: RedDotType.ChefPassCard,
  entrance: ClientActivityType.CHEF_PASS,
  isShownAfterEnd: isJoined,
  cell: {
    name: 'ChefEntrance',
    template: `${FOLDER}/entrance/prefab/chef_entrance`,
    points: 'icon_hat',
    boards: [BoardType.CHEF],
    // Follows the state of the current run; without a controller the cell does not count as busy.
    isBusy: () => rules()?.run.isOpen ?? false,
  },
  helpWindow: 'ChefPassCardRuleViewController',
  ranking: 'ChefRankViewController',
  openPlayPage: openKitchen,
  reminder: {
    popup: 'ChefPassCardRemindViewTask',
    key: 'com.game.remind.chef',
    figure: { file: 'ChefPopUp', animation: 'idle' },
    when: isJoined,
    allowsMoreWindows: true,
  },
});

registerHelpWindow('ChefPassCardRuleView', {
  folder: `${FOLDER}/bprule`,
  seenFlag: new SeenInRun('chef_rule_activtiy', EVENT),
  // The seen flag above is kept for each run, and this supplies the activity that is current when
  // the window asks.
  run: () => rules()?.activity,
  go: openKitchen,
});

registerRanking('Chef', {
  rulesSeenKey: 'Chef_first_open',
  scrollEvent: EventName.CHEF_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP],
  yesterdayOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  entrance: ClientActivityType.CHEF_RANK,
  until: isJoined,
  opening: { report: 'rank_open', withGroup: true },
  openPlayPage: openKitchen,
  // Asks whether the activity is open, not whether it is playable as most of the conditions above
  // do.
  canGo: () => rules()?.isActivityOpen ?? false,
});

/**
 * Adds types only and has no effect at run time. It gives the two controllers, whose windows are
 * registered above by general functions, their types when they are looked up by name.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    ChefRuleViewController: OpeningPageController;
    ChefPassCardRuleViewController: HelpWindowController;
  }
}
