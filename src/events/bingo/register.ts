/*
 * Connects bingo to the rest of the game when the module is loaded: the calls at the top level run
 * once and hand over callbacks. These look up the bingo controllers each time they are called, and
 * mostly fall back to false, undefined or an empty value if a controller is missing. Whether the
 * player has seen the ticket tutorial is a shared condition: it decides for the entrance, the pass
 * and the ranking alike whether they outlast the end of play.
 */
import { newDay } from '#activity/day/newDay';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import { type RewardHistoryController, registerRewardHistory } from '#activity/kit/pages/rewardHistoryPage';
import { seenOnDevice } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { canEventTakeResource, canUseResource, giveResourceToEvent, startEventGuide } from '#board/boardMoments';
import { RedDotType } from '#common/redDots/RedDotType';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BaseGuideLocation } from '#guide/BaseGuideLocation';
import { board, isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import type { Shape } from '#guide/TutorialParams';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { BingoEntrance } from './BingoEntrance';
import { rulesSeen } from './BingoViewController';

/* Registers bingo with the board, the order bar, the entrances, the pass, the ranking and the tutorials. */

const EVENT = EnActivityType.ACTIVITY_TYPE_BINGO;
const FOLDER = 'remote/-activity/-bingo';
const PASS = 'remote/-passcard/-bingopasscard';

/**
 * A function instead of a value, so that registration doesn't need the controller to exist yet.
 */
const rules = () => Entry.getController('BingoController');
const page = () => Entry.getController('BingoViewController');
const pass = () => Entry.getController('BingoPassCardViewController');
const hasSeenTicketTutorial = () => rules()?.hasSeenTicketTutorial() ?? false;

/** Accepts coins until the event is hidden, even after the end of play. */
canEventTakeResource.attach('BingoController', ({ resType }) =>
  resType === ResourceType.BingoCoin ? (rules()?.isActivityOnline ?? false) : undefined,
);

// Stricter than taking coins: using one needs a playable event, not just one that is online.
canUseResource.attach(
  'BingoController',
  ({ resType }) => resType === ResourceType.BingoCoin && (rules()?.isPlayable ?? false),
);

// For other resources, false says that bingo hasn't handled them. A missing item id is passed on
// as an empty string.
giveResourceToEvent.attach('BingoController', ({ type, count, fromItemId = '' }, from) => {
  if (type !== ResourceType.BingoCoin) return false;
  rules()?.useTicket(fromItemId, count, from);
  return true;
});

// Passes on whether the tutorial has started, or undefined without the controller.
startEventGuide.attach('BingoViewController', () => page()?.triggerCheckBingoCoinCreateGuide());
// Clears the stored answer, so that the first draw of ten cards on a new day asks again.
newDay.attach('BingoViewController', () => page()?.resetConfirmation());

registerEventCell(BingoEntrance, rules);
// Uses showBingoView rather than showView, because new players may get the message about tickets
// instead of the page.
registerEventEntrance(ClientActivityType.BINGO_MAIN, rules, {
  open: () => page()?.showBingoView(),
  until: hasSeenTicketTutorial,
});

registerOpeningPage('BingoOpenView', {
  folder: `${FOLDER}/open/prefab`,
  event: EVENT,
  popup: 'BingoOpenTask',
  invitation: {
    seenFlag: seenOnDevice('Bingo_activity_open'),
    seenAfter: 'entering',
    isDue: () => rules()?.isPlayable ?? false,
  },
});

/**
 * The pass is hidden first, as it may be open on top. If the bingo page is visible, its own
 * goToBoard does the rest, otherwise the general function.
 */
const closeAndGoToBoard = () => {
  pass()?.hideView();
  if (page()?.isViewVisible) page()?.goToBoard();
  else goToBoard();
};
// Shares its flag with showRulesOnce, so a help window that was seen doesn't open by itself again
// in this run.
registerHelpWindow('BingoRuleView', {
  folder: `${FOLDER}/mainRule/prefab`,
  seenFlag: rulesSeen,
  run: () => rules()?.activity,
  go: closeAndGoToBoard,
});

registerRewardHistory('BingoAwardRecordView', {
  folder: `${FOLDER}/awardrecord/prefab`,
  // Looked up on each call, so the window gets the controller's current rewards.
  book: () => rules()?.latestRewards,
  // An entry without a time counts as 0, and one without known rewards gets an empty list.
  createRow: ({ id, time = 0 }) => ({
    time,
    rewards: rules()?.rewardsOf(id) ?? [],
    isSpecial: rules()?.isMainReward(id) ?? false,
  }),
});

registerPass('BingoPassCard', {
  folder: `${PASS}/passcard/prefab`,
  redDot: RedDotType.BingoPass,
  entrance: ClientActivityType.BINGO_PASS_CARD,
  isShownAfterEnd: hasSeenTicketTutorial,
  helpWindow: 'BingoPassRuleViewController',
  ranking: 'BingoRankViewController',
  rankingUntil: hasSeenTicketTutorial,
  reminder: {
    popup: 'BingoPassCardRemindViewTask',
    key: 'com.game.remind.bingo',
    figure: { file: 'NPC10', animation: 'NormalIdle1', folder: 'remote/tasknpcspine-j' },
  },
});
// Has its own flag, so the help for the pass and the help for bingo are remembered separately.
registerHelpWindow('BingoPassRuleView', {
  folder: `${PASS}/rule`,
  seenFlag: new SeenInRun('bingo_pass_rule_activtiy', EVENT),
  // Always returns an object, unlike the other help window: without an activity, the end time is
  // 0.
  run: () => ({ endOpenTime: rules()?.activity?.endOpenTime ?? 0 }),
  go: closeAndGoToBoard,
});

registerRanking('Bingo', {
  rulesSeenKey: 'Bingo_first_open',
  scrollEvent: EventName.BINGO_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  yesterdayOn: [List.RANK_TYPE_DAY],
  entrance: ClientActivityType.BINGO_RANK,
  until: hasSeenTicketTutorial,
});

registerGuide('BingoCoinCreateChecker', '220176', isNew);
// Needs enough coins for one card. At a price of 8, the tutorial waits with 7 coins and can start
// with 8. If the controller is missing, 0 >= 0 holds and only isNew decides.
registerGuide(
  'GuideBingoChecker',
  '220179',
  (name) => isNew(name) && (rules()?.coins ?? 0) >= (rules()?.drawPrice ?? 0),
);
registerEntranceLocation('BingoEnter', 'BingoEntrance');
// Both locations are undefined while the page has no view.
registerLocation('BingoView', () => page()?.getView()?.cardRect());
registerLocation('ScratchForPrize', () => page()?.getView()?.buttonRect());
registerStep('ScratchForPrize', () => {
  // The tutorial continues without waiting for the card's animation.
  void page()?.getView()?.drawOne();
});

// Adds 100 coins and 100 pass points, and opens the pass if the points led to a new level.
registerTestAction('AddFireflyMatchScore', () => {
  PlayerManager.instance?.userResData.addResource(ResourceType.BingoCoin, 100, { getType: GetType.Bingo, price: 0 });
  pass()?.addPoints(100);
  if (pass()?.passCardUpLevel()) pass()?.showView(true);
});

/** Lets a tutorial point at a producer on the board. Once chosen, the producer stays the same. */
@registerClass('BingoCoinCreateLocation')
export class BingoCoinCreateLocation extends BaseGuideLocation {
  private chosen: Point | undefined;

  shape(): Shape | undefined {
    // While no producer is found, the value stays undefined and the next call searches again.
    this.chosen ??= board()?.guides.anyNormalGridWithProduceItem()?.vector;
    // Only the grid position is kept. The rectangle is requested on each call, so it fits the
    // current board.
    return this.chosen && board()?.guides.gridRectAt(this.chosen);
  }
}

/**
 * Tells the type checker which controllers these names return from Entry.getController. The names
 * are those of the registered windows plus "Controller", and nothing here runs.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    BingoRuleViewController: HelpWindowController;
    BingoPassRuleViewController: HelpWindowController;
    BingoAwardRecordViewController: RewardHistoryController;
  }
}
