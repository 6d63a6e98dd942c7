/*
 * Hooks the workshop event into the shared registries as a side effect of being imported; it
 * exports nothing and holds no event rules. Each registration hands over settings and callbacks,
 * and the callbacks look up their controllers only when they are called. A player's path runs from
 * the opening page, whose closing joins the event, to the cell in the order bar and the timed
 * rounds, while orders on the main board pay points into the pass. The guide conditions, locations
 * and steps near the end lead a new player along the same path.
 */
import { ActivityType } from '#activity/ActivityType';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isMasked, isScreenClear } from '#activity/playerLocation';
import { startEventGuide } from '#board/boardMoments';
import { guideManager, startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { registerPass } from '#pass/registerPass';
import { ClimbingPassView } from '#pass/screen/ClimbingPassView';
import { SDKManager } from '#platform/SDKManager';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { TaskView } from '#tasks/bar/TaskView';
import { canOpenNextRun } from '#tasks/bar/timedOrders';
import { registerOrderShare, starsPerPoint } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { attachTimedRounds } from '../looporder/attachTimedRounds';
import { animateCog } from './animateCog';
import { WorkshopTaskWaitView } from './WorkshopTaskWaitView';

/* Connects the workshop to the board, the order bar, entrances and automatic windows. */

const NAME = 'WorkshopController';
const EVENT = EnActivityType.ACTIVITY_TYPE_WORKSHOP;
const FOLDER = 'remote/-activity/-workShop';

/**
 * The lookup is repeated on each use, so this module does not need the controller to exist when it
 * is loaded. The result can be undefined, and the callbacks below allow for that.
 */
const rules = () => Entry.getController(NAME);
const pass = () => Entry.getController('SpritePassCardViewController');
const invitation = () => Entry.getController('WorkShopActivityOpenViewController');

attachTimedRounds(NAME, rules);

registerSideCell({
  cell: WorkshopTaskWaitView,
  boards: [BoardType.MAIN],
  isWanted: () => canOpenNextRun(BoardType.MAIN),
});

registerOpeningPage('WorkShopActivityOpenView', {
  folder: `${FOLDER}/activity/prefab`,
  event: EVENT,
  popup: 'WorkShopActivityOpenTask',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.record, 'isParticipated'),
    // Without a controller the event counts as not playable, so no invitation is due.
    isDue: () => !isMasked() && (rules()?.isPlayable ?? false),
  },
  onShown: () => startGuide('checkWorkshopGuide'),
  // Joining starts the pause before the first round. Until then the run stays in its loading state
  // and refuses to start, however long the player waits.
  onClosed: () => rules()?.join(),
});

registerOrderShare({
  type: TaskRewardType.WorkshopPassValue,
  picture: 'icon_18',
  // Rounds down, so the remaining stars of an order give nothing: at an assumed rate of 10 stars
  // per point, 25 stars give 2 points and 9 give none. Orders for cards have their own rate.
  amount: ({ stars, isForCards }) =>
    Math.floor(stars / starsPerPoint(isForCards ? 'workshopCardStarsPerPoint' : 'workshopStarsPerPoint')),
  // Orders on other boards give no pass points, and neither do orders while payment is unavailable
  // or the event is not playable.
  isGiven: (board) => board === BoardType.MAIN && SDKManager.Pay.hasPay && (rules()?.isPlayable ?? false),
  giveShare: (share) => pass()?.addOrderPoints(share),
});

registerPass('SpritePassCard', {
  folder: 'remote/-passcard/-spritePassCard/passcard/prefab',
  screen: ClimbingPassView,
  climb: {
    firstLevelAnimation: 'idle',
    idleAnimation: 'flyidle',
    climbAnimation: 'fly',
    progressKeyPrefix: 'sprite_pass',
  },
  redDot: RedDotType.SpritePassCard,
  entrance: ClientActivityType.WORKSHOP_PASSS,
  cell: {
    name: 'WorkshopEntrance',
    template: `${FOLDER}/entrance/workshop_entrance`,
    animateIcons: animateCog,
    isBusy: () => rules()?.run.isOpen ?? false,
  },
  helpWindow: 'WorkShopRuleViewController',
  ranking: 'WorkShopRankViewController',
  rankingUntil: 'endOfShow',
  reminder: {
    popup: 'SpritePassCardRemindViewTask',
    key: 'com.game.remind.sprite',
    figure: { file: 'SpritePopUp', animation: 'idle' },
  },
});

registerRanking('WorkShop', {
  rulesSeenKey: 'WorkShop_first_open',
  scrollEvent: EventName.WORKSHOP_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  yesterdayOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  entrance: ClientActivityType.WORKSHOP_RANK,
  until: 'endOfShow',
  opening: { report: 'rank_open' },
});

registerEventPacks('WorkshopGiftPack', {
  event: EVENT,
  rows: ActivityType.Workshop,
  folder: `${FOLDER}/gift`,
  entrance: ClientActivityType.WORKSHOP_GIFT,
  offer: {
    when: 'fromOpening',
    after: 'eventPacksAfter',
    left: 'WorkshopGiftPackShowTime',
    type: 2,
    // This is a veto: the offer is held back only while cantPopup returns true, so a missing
    // controller does not block it.
    mayOffer: () => !rules()?.cantPopup(),
  },
  report: { opened: 'threelevel_gift_open', name: 'sprite' },
});

registerHelpWindow('WorkShopRuleView', {
  folder: `${FOLDER}/rule/prefab`,
  seenFlag: new SeenInRun('work_shop_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  // The pass page names this help window as its own, so that page is hidden before the player goes
  // to the board.
  go: () => {
    pass()?.hideView();
    goToBoard();
  },
});

// The location WorkshopOpen is the go button of the opening page, so the page must be visible.
// Comparing with true turns a missing controller into false.
registerGuide('WorkshopGuideChecker', '220044', (name) => isNew(name) && invitation()?.isViewVisible === true);
// This tutorial explains the bell at the board. It is shown only before the first round.
const bellShown = new SeenInRun('workshop_bell_shown', EVENT);
registerGuide('WorkshopBellChecker', '220344', (name) => {
  // An open window or another running guide postpones the tutorial without marking it as shown,
  // because the mark is set only when all conditions hold.
  const isFree = isScreenClear() && !guideManager()?.isExecuting();
  const isDue = isFree && rules()?.run.isFirst === true && (isNew(name) || bellShown.isSeen);
  // Allows the tutorial to start again until the first round has started.
  if (isDue) bellShown.mark();
  return isDue;
});
// On other boards this returns false and starts nothing.
startEventGuide.attach(NAME, (board) => board === BoardType.MAIN && startGuide('checkWorkshopBellGuide'));
registerLocation('WorkshopOpen', () => invitation()?.getGoButtonRect());
registerEntranceLocation('WorkshopBell', 'WorkshopTaskWaitView');
registerStep('WorkshopToBoard', async () => {
  invitation()?.enter();
  // Gives the bell time to appear in the order bar.
  await delayPromise(1.5);
});
registerStep('WorkshopOpenTask', () => TaskView.instantiate?.openWorkshopTask());

/**
 * Adds types only. They describe the controllers of the opening page and the help window
 * registered above, whose names are the page names with "Controller" appended.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    WorkShopActivityOpenViewController: OpeningPageController;
    WorkShopRuleViewController: HelpWindowController;
  }
}
