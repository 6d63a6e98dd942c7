/*
 * Connects the wheel to the rest of the game when the module is loaded. Moments on the board and
 * the change of day go to the rules, while the entrance leads to the wheel or to its opening page.
 * The windows, the pass and the ranking get their settings here and share the same few getters.
 * These look up a controller at each call, so registration works before any controller exists.
 */
import { newDay } from '#activity/day/newDay';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import type { RewardHistoryController } from '#activity/kit/pages/rewardHistoryPage';
import { seenOnDevice } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { itemProduced } from '#board/boardMoments';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { GoddessDayEntrance } from './GoddessDayEntrance';

/* Registers the event with the order bar, the windows, its pass and its ranking. */

const EVENT = EnActivityType.ACTIVITY_TYPE_GODDESS_DAY;
const FOLDER = 'remote/-activity/-goddessday';

const rules = () => Entry.getController('GoddessDayController');
const page = () => Entry.getController('GoddessDayViewController');
const pass = () => Entry.getController('GoddessDayPassViewController');
/**
 * Players who know the wheel can still open the pass and the ranking after the end of play, until the event disappears.
 */
const knowsWheel = () => rules()?.knowsWheel ?? false;

// Passes each produced item to the rules, which decide whether it earns a shell.
itemProduced.attach('GoddessDayController', (result, at) => rules()?.earnShell(result, at));
newDay.attach('GoddessDayController', () => rules()?.renewGift());

registerEventCell(GoddessDayEntrance, rules);
registerEventEntrance(ClientActivityType.GODDESS_DAY, rules, {
  open: enter,
  redDot: RedDotType.GoddessDay,
  until: () => rules()?.isUnsettled ?? false,
});

/**
 * Opens the wheel while the event is open, and the opening page otherwise. The level is checked
 * first, so a player whose level is too low gets just the tip. As a function declaration, it can
 * be used by the registration above.
 */
function enter(): void {
  const event = rules();
  if (!event?.checkLevelCanPlayAndShowTip()) return;
  if (event.isActivityOpen) page()?.enter();
  else Entry.getController('GoddessDayStartViewController')?.showView();
}

registerOpeningPage('GoddessDayStartView', {
  folder: `${FOLDER}/startView/prefab`,
  event: EVENT,
  popup: 'GoddessDayOpenTask',
  invitation: {
    seenFlag: seenOnDevice('Goddess_activity_open'),
    seenAfter: 'entering',
    // Without a controller there is no invitation.
    isDue: () => rules()?.isPlayable ?? false,
  },
  endContent: {
    // The page for the end of the event opens only from the entrance, not automatically.
    isDue: () => false,
    seenFlag: new SeenInRun('goddess_day_end', EVENT),
    // Values for the nodes of the end page. With 30 energy they are "+30", with `energy` true and
    // `no_shells` false. With 0, the two flags are swapped, so exactly one of them is true.
    getNodeValues: () => {
      const { energyForShells = 0 } = rules() ?? {};
      return { energy_value: `+${energyForShells}`, energy: energyForShells > 0, no_shells: !energyForShells };
    },
    // Settles the event and passes on the rewards it returns. Without a controller the list is
    // empty.
    grantRewards: () => rules()?.settle() ?? [],
  },
});

/**
 * Returns an action that hides the given windows in order and then goes to the board. The windows
 * are passed as getters because their controllers are looked up at the click, not at registration.
 */
const toBoardFrom =
  (...windows: readonly (() => BaseViewController | undefined)[]) =>
  () => {
    for (const window of windows) window()?.hideView();
    goToBoard();
  };

registerHelpWindow('GoddessDayRuleView', {
  folder: `${FOLDER}/activityRule/prefab`,
  seenFlag: new SeenInRun('goddess_day_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  go: toBoardFrom(page),
});

registerPass('GoddessDayPass', {
  folder: 'remote/-passcard/-goddessday/prefab',
  redDot: RedDotType.GoddessDayPasscard,
  entrance: ClientActivityType.GODDESS_DAY_PASS,
  isShownAfterEnd: knowsWheel,
  helpWindow: 'GoddessDayPassRuleViewController',
  ranking: 'GoddessDayRankViewController',
  rankingUntil: knowsWheel,
  openPlayPage: toBoardFrom(page),
  reminder: {
    popup: 'GoddessDayPassCardRemindViewTask',
    key: 'com.game.remind.goddessday',
    figure: { file: 'Shells', animation: 'idle' },
  },
});

registerHelpWindow('GoddessDayPassRuleView', {
  folder: `${FOLDER}/passRule/prefab`,
  seenFlag: new SeenInRun('goddess_day_pass_rule_activtiy', EVENT),
  // This window gets only the end time, which is 0 if there is no activity.
  run: () => ({ endOpenTime: rules()?.activity?.endOpenTime ?? 0 }),
  go: toBoardFrom(pass, page),
});

/**
 * The daily, group and total lists. All three have the clock and yesterday's results.
 */
const LISTS = [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL];

registerRanking('GoddessDay', {
  rulesSeenKey: 'GoddessDay_rank_first_open',
  scrollEvent: EventName.Goddess_DAY_RANK_SCROLLING,
  clockOn: LISTS,
  yesterdayOn: LISTS,
  entrance: ClientActivityType.GODDESS_DAY_RANK,
  until: knowsWheel,
  opening: { report: 'bp_rank_open' },
});

/**
 * Adds the controllers of the windows registered above to the type map, so that
 * `Entry.getController` accepts their names and returns the right type. A key is the registered
 * name plus "Controller". This has no effect at run time, so a renamed window must be changed in
 * both places.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    GoddessDayStartViewController: BaseViewController;
    GoddessDayRuleViewController: HelpWindowController;
    GoddessDayPassRuleViewController: HelpWindowController;
    GoddessDayAwardRecordViewController: RewardHistoryController;
  }
}
