/*
 * Runs its registrations when the module is imported and keeps no state of its own. Most of what
 * it registers are callbacks that look up the controllers when they are called, and that fall back
 * to a neutral value such as false or an empty list if there is no controller. The board moments
 * feed merges and produced items to the rules, while two conditions, a score and unclaimed gifts,
 * decide what stays reachable after play has ended.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { registerPopup } from '#activity/popups/Popup';
import { boardPageHidden, itemProduced, itemsMerged } from '#board/boardMoments';
import { getFestivalItems } from '#board/items/festivalItems';
import { isMidAutumnItem } from '#board/items/itemRows';
import { RedDotType } from '#common/redDots/RedDotType';
import { takeItemForOtherBoard } from '#data/saveMoments';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { MidAtumEntrance } from './MidAtumEntrance';

/*
 * Connects the Mid-Autumn event, which has its own mini board, to the main board, the order bar, entrances and
 * automatic windows.
 */

const EVENT = EnActivityType.ACTIVITY_TYPE_WHITE_DAT;
const FOLDER = 'remote/-activity/-midautumn';
const PASS = 'remote/-passcard/-newyearspasscard';

const rules = () => Entry.getController('MidAutumnController');
const page = () => Entry.getController('MidAutumnActivityViewController');
const opening = () => Entry.getController('MidAutumnActivityOpenViewController');
const hasScore = () => rules()?.hasScore ?? false;
const hasGifts = () => rules()?.hasUnclaimedGifts ?? false;

// A merge can put an item into the bag, but a produced item only lowers the number of merges that
// are still needed.
itemsMerged.attach('MidAutumnController', (result, at) => rules()?.countMerge(result, at));
itemProduced.attach('MidAutumnController', (result) => rules()?.countProduction(result));
boardPageHidden.attach('MidAutumnController', () => page()?.hideView());
// The item type is checked first, so the rules are asked only about items of this event. The
// result is false for other items and if there is no controller.
takeItemForOtherBoard.attach(
  'MidAutumnController',
  (id, count) => isMidAutumnItem(id) && (rules()?.takeItem(id, count) ?? false),
);

registerEventCell(MidAtumEntrance, rules);
// `openEntrance` is a function declaration and therefore hoisted, so it can be passed here before
// its definition.
registerEventEntrance(ClientActivityType.NEW_YEAR_MiNi, rules, { open: openEntrance, until: hasGifts });

/** Opens the mini board or the opening page. If the player's level is too low, only shows a message. */
function openEntrance(): void {
  const event = rules();
  if (!event?.checkLevelCanPlayAndShowTip()) return;
  // The opening page serves both ends of the event: it invites a player who has not joined, and
  // grants the gifts once play is over.
  if (event.isActivityOpen && event.isParticipated) page()?.showView();
  else opening()?.showView();
}

const canClaimGifts = () => (rules()?.isActivityEnd ?? false) && hasGifts();
registerOpeningPage('MidAutumnActivityOpenView', {
  folder: `${FOLDER}/activity/prefab`,
  event: EVENT,
  popup: 'MidAutumnActivityOpenTask',
  report: 'miniboard_rule_open',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.record, 'participatedIn'),
    seenAfter: 'entering',
    isDue: () => rules()?.isPlayable ?? false,
  },
  endContent: {
    // The page counts as seen only when its gifts are granted, which happens when the player closes it.
    seenFlag: {
      // A getter, so the answer follows the record: it turns true as soon as `settle` has left no
      // gifts. That is why `mark` has nothing to do.
      get isSeen() {
        return !hasGifts();
      },
      mark: () => {},
    },
    isDue: canClaimGifts,
    grantRewards: () => rules()?.settle() ?? [],
  },
});
registerPopup('MidAutumnEndViewTask', {
  view: 'MidAutumnActivityOpenViewController',
  flowAction: 'goOnWhenClosed',
  // The popup is due only after the end of play, so its own end is the time when the event goes
  // offline.
  getEndTime: () => rules()?.activity?.offlineTime ?? 0,
  isDue: canClaimGifts,
});

const closeAndGoToBoard = () => {
  for (const window of [Entry.getController('NewYearPassCardViewController'), page()]) window?.hideView();
  goToBoard();
};
registerHelpWindow('NewYearPassRuleView', {
  folder: `${PASS}/rule`,
  seenFlag: new SeenInRun('new_year_pass_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  go: closeAndGoToBoard,
});

registerPass('NewYearPassCard', {
  folder: `${PASS}/passcard/prefab`,
  redDot: RedDotType.NewYearPassCard,
  entrance: ClientActivityType.NEW_YEAR_Pass,
  isShownAfterEnd: hasScore,
  helpWindow: 'NewYearPassRuleViewController',
  ranking: 'MidAtumRankViewController',
  rankingUntil: hasScore,
  openPlayPage: closeAndGoToBoard,
  reminder: {
    popup: 'NewYearPassCardRemindViewTask',
    key: 'com.game.remind.newyear',
    figure: { file: 'phbjl', animation: 'idle' },
  },
});

registerRanking('MidAtum', {
  rulesSeenKey: 'MidAtum_first_open',
  scrollEvent: EventName.MIDATUM_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  yesterdayOn: [List.RANK_TYPE_DAY],
  entrance: ClientActivityType.NEW_YEAR_RANK,
  until: hasScore,
  opening: { report: 'bp_rank_open' },
  openPlayPage: closeAndGoToBoard,
});

// Each call of `addMiniBoardScore` flips the option that gives an item with each merge, so a
// second use of this action switches it off again. The item of level 1 is requested both times.
registerTestAction('MiniBoardMerge', () => {
  rules()?.addMiniBoardScore();
  rules()?.takeItem(getFestivalItems()[0]?.id ?? '', 1);
});

/**
 * Adds the two controllers that are registered by name above to the typed list of controllers. It
 * has no effect at run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    MidAutumnActivityOpenViewController: OpeningPageController;
    NewYearPassRuleViewController: HelpWindowController;
  }
}
