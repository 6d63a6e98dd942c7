/*
 * Importing this module is enough to set up the event, because the registrations run at the top
 * level. Their callbacks reach the controllers through rules(), page() and pass(), which look them
 * up at the time of the call, and fall back to a harmless value if one is missing. Coins travel
 * from the board through canEventTakeResource, which decides and reports, to giveResourceToEvent,
 * which adds them. The rest describes windows, the pass, the tutorial and red dots as data and
 * conditions.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import { registerRewardHistory } from '#activity/kit/pages/rewardHistoryPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInRoom, isOpeningView, isScreenClear } from '#activity/playerLocation';
import { boardChanged, canEventTakeResource, giveResourceToEvent, startEventGuide } from '#board/boardMoments';
import { startGuide } from '#common/guides';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { GuideModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { ViewManager } from '#framework/views/ViewManager';
import { board, isNew, pointAtCell } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { registerPass } from '#pass/registerPass';
import { TwoTrackPassView } from '#pass/screen/TwoTrackPassView';
import { EnActivityType } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { isShowingWins } from '#store/eventPacks/register';
import { foundRewards } from './foundRewards';
import { rewardsOfRow } from './ScratchController';
import { isBig } from './ScratchData';
import { ScratchViewOpenType } from './ScratchDefine';
import { ScratchEntrance } from './ScratchEntrance';

/* Connects the scratch card event to the board, the order bar, entrances and automatic windows. */

const NAME = 'ScratchController';
const EVENT = EnActivityType.ACTIVITY_TYPE_SCRATCH;
const FOLDER = 'remote/-activity/-scratch';
/** Item ID of a coin. */
const COIN = '10265';

const rules = () => Entry.getController(NAME);
const page = () => Entry.getController('ScratchViewController');
const pass = () => Entry.getController('ScratchPassCardViewController');

// Asking has side effects: a refusal shows a tip and an acceptance is reported. For other resource
// types the answer is undefined, so this handler gives no verdict on them.
canEventTakeResource.attach(NAME, ({ itemId = '', resType }) => {
  if (resType !== ResourceType.ScratchPassValue) return undefined;
  // The pass decides with 'endOfShow', so coins are still accepted between the end of play and the
  // end of the show.
  if (!pass()?.canVisit('endOfShow')) {
    TipsManager.instance?.show('UI_national_end');
    return false;
  }
  trackEvent('scratch_task_upload', { item_id: itemId, current_item_num: pass()?.passCardValue ?? 0 });
  return true;
});

// A coin from the board also gives points for the event's pass, until play has ended.
giveResourceToEvent.attach(NAME, ({ type, count }, from) => {
  if (type !== ResourceType.ScratchPassValue) return undefined;
  // The board item carries ScratchPassValue, but what the player gets is the same number of
  // ScratchCoin. Coins and pass points are both added before the sync, and the announcement
  // follows last.
  const gain = { getType: GetType.UseProp, price: -1, isNotShowAnimation: true };
  PlayerManager.instance?.userResData.addResource(ResourceType.ScratchCoin, count, gain);
  pass()?.addExpAndUplevel(count);
  PlayerManager.sync();
  pass()?.announce(count, from);
  return true;
});

isShowingWins.attach(NAME, () => page()?.inAllRewardAnim() ?? false);

// If the controller is missing, the defaults make the condition false. Coins left after play has
// ended light no dot either, because isPlayable is false by then, although the page can still be
// opened.
RedDotManager.setCondition(RedDotType.Scratch, () => {
  const { isPlayable = false, scratchCoinCount = 0 } = rules() ?? {};
  return isPlayable && scratchCoinCount > 0;
});

registerEventCell(ScratchEntrance, rules, { until: 'endOfShow' });
registerEventEntrance(ClientActivityType.SCRATCH, rules, {
  open: () => page()?.showView(ScratchViewOpenType.MAIN),
  redDot: RedDotType.Scratch,
  until: 'endOfShow',
});

// The flag lies in the record of the event and is set on opening, not on closing. A player who
// quits the game while the page is open therefore does not get it a second time.
registerOpeningPage('ScratchStartView', {
  folder: `${FOLDER}/start`,
  event: EVENT,
  popup: 'ScratchStartViewTask',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.scratchData, 'startViewOpen'),
    seenAfter: 'opening',
    isDue: () => isInRoom() && !isOpeningView() && (rules()?.isPlayable ?? false),
    go() {
      trackEvent('activity_join_btn', { activity_name: 'scratch', current_item_num: pass()?.passCardValue ?? 0 });
      goToBoard();
    },
  },
});

registerHelpWindow('ScratchRuleView', {
  folder: `${FOLDER}/rule/prefab`,
  seenFlag: new SeenInRun('scratch_rule_activtiy', EVENT),
  run: () => rules()?.activity,
});

registerRewardHistory('ScratchGetRewardInfoView', {
  folder: `${FOLDER}/reward_info/prefab`,
  book: () => foundRewards,
  // The history stores just the ID and the time, so the rewards are looked up again from the row
  // when the list is shown.
  createRow: ({ rewardId, getTime }) => ({
    time: getTime,
    rewards: rewardsOfRow(rewardId),
    showsAllRewards: isBig(rewardId),
    isSpecial: isBig(rewardId),
  }),
});

/**
 * One flag object serves both the pass and its help window below, so that both work with the same
 * seen state.
 */
const passRulesSeen = new SeenInRun('Scratch_pass_rule_activtiy', EVENT);

registerPass('ScratchPassCard', {
  folder: `${FOLDER}/passcard/prefab`,
  screen: TwoTrackPassView,
  redDot: RedDotType.ScratchPass,
  entrance: ClientActivityType.SCRATCH_PASS,
  isShownAfterEnd: () => true,
  helpWindow: 'ScratchPassCardRuleViewController',
  rulesSeen: passRulesSeen,
  reminder: {
    popup: 'ScratchRemindViewTask',
    key: 'remind_view_show_time',
    minPauseSeconds: 7200,
    always: true,
    pausesBeforeEventEnd: true,
    figure: { file: 'Scratch', animation: 'idle' },
  },
});

registerHelpWindow('ScratchPassCardRuleView', { folder: `${FOLDER}/rule/prefab`, seenFlag: passRulesSeen });

/**
 * Returns true if the tutorial was started. All conditions are checked before startGuide is
 * called, so a change on another board or a covered screen starts nothing. A missing board counts
 * as zero valid cells.
 */
const startCoinTutorial = (on: BoardType): boolean => {
  const hasEnoughCells = (board()?.gameBoard.validGridCount ?? 0) >= 2;
  const isDue = on === BoardType.MAIN && hasEnoughCells && isScreenClear() && rules()?.isPlayable === true;
  return isDue && startGuide('checkScratchItemBornGuide');
};
startEventGuide.attach(NAME, startCoinTutorial);
// The same attempt is made whenever the board reports a change. The result is dropped here because
// only the start matters.
boardChanged.attach(NAME, (_source, on) => void startCoinTutorial(on));

registerGuide('ScratchItemBornChecker', '220008', (name) => {
  const [basket] = (isNew(name) && board()?.guides.findGuideProduceGrids()) || [];
  // The part before the underscore is the item ID, so a first entry 'a_b' leads to the action
  // 'BoardBorn_a'. The row of the guide is overwritten at run time because this ID depends on the
  // producer that was found.
  const [first = ''] = basket?.item?.itemConfig?.createData ?? [];
  const row = GuideModel.getModelById('220008');
  if (row) row.action = [`BoardBorn_${first.split('_')[0]}`, `BoardBorn_${COIN}`];
  return pointAtCell('220008', basket);
});
// Applies as long as no cell of the current card is open and there is at least one coin to open
// one with.
registerGuide('ScratchChecker', '220010', (name) => {
  const { isPlayable = false, scratchCoinCount = 0, scratchData } = rules() ?? {};
  return isNew(name) && isPlayable && scratchCoinCount > 0 && !scratchData?.grids.length;
});
// One open view with a mask is tolerated. A second one makes the check fail.
registerGuide(
  'ScratchPromptChecker',
  '220011',
  () =>
    rules()?.isPlayable === true &&
    page()?.getView()?.isActive() === true &&
    (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) <= 1,
);
registerLocation('ScratchFirstGrid', () => page()?.getView()?.getFirstGridRect());
registerLocation('ScratchAntScratchGrid', () => page()?.getView()?.getAnyScratchGridRect());
// The step ends when the coin animation starts.
registerStep('ScratchFirstGrid', () => page()?.getView()?.scratchFirstGrid());

// Adds coins without touching the points of the pass, unlike a coin from the board. Outside the
// event it does nothing.
registerTestAction('AddScratchCoin', (startWorldPoint) => {
  if (!rules()?.isActivityOnline) return;
  const source = { getType: GetType.GM, price: 0, startWorldPoint };
  PlayerManager.instance?.userResData.addResource(ResourceType.ScratchCoin, 100, source);
});

/**
 * The registrations above create these controllers by name: 'ScratchRuleView' leads to
 * 'ScratchRuleViewController'. The declaration adds nothing at run time, but lets getController
 * return the right type for them.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    ScratchRuleViewController: HelpWindowController;
    ScratchPassCardRuleViewController: HelpWindowController;
    ScratchGetRewardInfoViewController: BaseViewController;
  }
}
