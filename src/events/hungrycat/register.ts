/*
 * Attaches its handlers and registers its windows as soon as it is imported. The handlers look up
 * the controllers when they are called, and fall back to doing nothing or to a default if one is
 * missing. New days, spent power and sold items feed the pool of points, while orders and fish add
 * points to the pass. A fish passes through three hooks: one accepts it, one asks the player, and
 * one gives the points.
 */
import { newDay } from '#activity/day/newDay';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isMasked } from '#activity/playerLocation';
import { canEventTakeResource, confirmItemUse, giveResourceToEvent, itemPlaced, itemSold } from '#board/boardMoments';
import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { TaskType } from '#data/enums/TaskType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent } from '#data/saveMoments';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import { TipsManager } from '#framework/views/TipsManager';
import { board, isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { TaskView } from '#tasks/bar/TaskView';
import { registerOrderShare } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { CatPassView } from './CatPassView';
import { CatRankView } from './CatRankView';
import { costumeSkin } from './CostumedCat';
import { PetEntrance } from './PetEntrance';

/* Connects the hungry cat to the boards, the orders, entrances and automatic windows. */

const NAME = 'PetPassCardController';
const EVENT = EnActivityType.ACTIVITY_TYPE_PET;
const FISH = '10260';
/** Delay of the tutorial about fish, because the new fish first moves to its board cell. */
const TUTORIAL_DELAY_SECONDS = 0.8;

/**
 * A function and not a stored controller, so that this code can run before the controller exists.
 */
const rules = () => Entry.getController(NAME);
const pass = () => Entry.getController('PetPassCardViewController');
const isValidOnBoard = (on: BoardType) => rules()?.validForBoard(on) ?? false;

// Hooks for the pool of points and for orders

newDay.attach(NAME, () => rules()?.addDailyPoints());
// Other resources that are spent do not fill the pool.
resourceSpent.attach(NAME, (type, amount) => {
  if (type === ResourceType.Power) rules()?.pool.fill(amount);
});
itemSold.attach(NAME, ({ itemId = '' }) => {
  const event = rules();
  event?.pool.add(event.pointsOf(itemId));
});

registerOrderShare({
  type: TaskRewardType.PetPassValue,
  isHidden: true,
  isGiven: isValidOnBoard,
  // Adds the points before the event is sent, so that listeners already find the new value.
  giveShare(share) {
    pass()?.addOrderPoints(share);
    Entry.getManager(EventManager)?.dispatchEvent(EventName.PET_LIMIT_TASK_COMPLETE);
  },
});
registerOrderShare({
  type: TaskRewardType.PetScoreReduce,
  isHidden: true,
  isGiven: isValidOnBoard,
  giveShare: ({ count }) => rules()?.onLimitTaskComplete(count),
});

// Hooks for fish on the board

canEventTakeResource.attach(NAME, ({ itemId = '', resType }) => {
  // Returns undefined for resources that are not for the cat, which differs from false: false
  // refuses a fish after the event has closed, and shows a tip.
  if (resType !== ResourceType.PetPassValue) return undefined;
  if (!rules()?.isActivityOpen) {
    TipsManager.instance?.show('UI_national_end');
    return false;
  }
  trackEvent('pet_task_upload', { item_id: itemId, current_item_num: pass()?.passCardValue ?? 0 });
  return true;
});

// Checks `isPlayable`, not `isActivityOpen` as above. Without a prompt from here, the result is
// undefined.
confirmItemUse.attach(NAME, ({ resType }) => {
  if (resType !== ResourceType.PetPassValue || !rules()?.isPlayable) return undefined;
  // Hands `use` to the prompt, which calls it once after the player confirms. If the player
  // declines, the fish is not used.
  return (use) => Entry.getController('PetUsePromptViewController')?.showView(use);
});

giveResourceToEvent.attach(NAME, ({ type, count }, from) => {
  if (type !== ResourceType.PetPassValue) return false;
  pass()?.addPoints(count);
  // Must come after the points are added, so that the sync includes them.
  PlayerManager.sync();
  // Animates fish to the cat. Their number does not depend on the points, so the first argument is always 1.
  pass()?.announce(1, from);
  return true;
});

// Ignores other boards and items that are worth no points, so the tutorial starts only for items
// that the cat can use.
itemPlaced.attach(NAME, ({ itemId = '' }, _grid, type) => {
  if (type !== BoardType.MAIN || !rules()?.pointsOf(itemId)) return;
  // Tries the tutorial about using a fish first. The one about merging gets its turn only if the
  // first does not start.
  void delayPromise(TUTORIAL_DELAY_SECONDS).then(
    () => startGuide('checkPetItemUseGuide') || startGuide('checkPetItemMergeGuide'),
  );
});

/** Number of fish that the tutorial can use. Fish that an order needs are excluded. */
const fishOnBoard = () =>
  board()?.gameBoard.boardGrids.filter(({ item }) => item?.itemId === FISH && !item.isFrozen && !item.taskNeed)
    .length ?? 0;
/**
 * Takes the first of the current orders, or undefined if the cat has none.
 */
const catOrder = () => Entry.getManager('TaskManager')?.getTaskHandler(TaskType.PetLimitTask)?.getDoingTasks()[0];

registerGuide('PetItemUseChecker', '210091', (name) => isNew(name) && fishOnBoard() > 0);
// Merging needs two free fish, while using needs one. With two fish where one is needed by an
// order, `fishOnBoard` is 1 and this guide does not start.
registerGuide('PetItemMergeChecker', '210092', (name) => isNew(name) && fishOnBoard() > 1);
registerGuide('PetTaskChecker', '210093', (name) => isNew(name) && board() !== undefined);
/**
 * Gives undefined if there is no order of the cat or no order bar.
 */
const catCell = () => {
  const order = catOrder();
  return order && TaskView.instantiate?.cellOf(order);
};
// Finds the cell again at each call, because the order and its cell can change after registration.
registerLocation('PetOrder', () => catCell()?.node, {
  scrollToTarget: () => TaskView.instantiate?.showCell(catCell()),
});

// Registration of the cell, the pass, the ranking and the help window

registerEventCell(PetEntrance, rules, { boards: [BoardType.MAIN, BoardType.CUP] });

// Refers to the help window and the ranking by controller name, so these strings must change
// together with the registrations below.
registerPass('PetPassCard', {
  folder: 'remote/-pet/-passcard/main/prefab',
  screen: CatPassView,
  redDot: RedDotType.PetPassCard,
  entrance: ClientActivityType.PET_PASS,
  // A function, so that the costume is read when the figure is needed and not at import.
  figure: () => ({ skin: costumeSkin() }),
  helpWindow: 'PetRuleViewController',
  ranking: 'PetRankViewController',
  reminder: {
    popup: 'PetPassCardRemindViewTask',
    key: 'com.game.remind.pet',
    figure: { folder: 'remote/-pet/cat-2', file: 'Cat', animation: 'RightIconIdle', skin: costumeSkin },
  },
});

// All three lists show a clock, but only the daily list offers yesterday's results.
registerRanking('Pet', {
  screen: CatRankView,
  rulesSeenKey: 'pet_first_open',
  scrollEvent: EventName.PET_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  yesterdayOn: [List.RANK_TYPE_DAY],
  entrance: ClientActivityType.PET_RANK,
  until: 'endOfShow',
  opening: { report: 'bp_rank_open' },
});

registerHelpWindow('PetRuleView', {
  folder: 'remote/-pet/-passcard/rule',
  seenFlag: new SeenInRun('pet_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  go() {
    // Closes the pass first, so that it does not stay open over the board.
    pass()?.hideView();
    goToBoard('here');
  },
  popup: {
    name: 'PetRuleViewTask',
    flowAction: 'endAtOnce',
    // Not due while the player is masked, or if the controller is missing or the event cannot be
    // played.
    isDue: () => !isMasked() && (rules()?.isPlayable ?? false),
  },
});

/**
 * Adds only a type, so that `Entry.getController` knows this name. The controller itself comes
 * from `registerHelpWindow`, so no class here declares it.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    PetRuleViewController: HelpWindowController;
  }
}
