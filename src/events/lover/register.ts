/*
 * Runs its registrations once on import, and hands the shared parts of the game small functions
 * that ask the event's controllers when called. An entrance leads to the opening page, the room or
 * the closing page, depending on the state of the event. Orders feed two balances, the hearts of
 * the room and the points of the pass. Two flags decide about the opening page: one for each room,
 * one for each event run.
 */
import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { registerCenterEvent } from '#activity/entrances/center/centerEvents';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { registerOpeningPage } from '#activity/kit/pages/openingPage';
import { type SeenFlag, seenOnDevice } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { registerOrderShare } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { animateHeart } from './animateHeart';
import { ChapterActivityController } from './ChapterActivityController';
import { visitEventRoom } from './visitRoom';

/* Connects the event `lover` to the orders, entrances and automatic windows. */

const EVENT = EnActivityType.ACTIVITY_TYPE_LOVER;
const FOLDER = 'remote/-activity/-lover';

/**
 * Both controllers are looked up at each call and not stored, so the registrations do not need
 * them yet. Callers have a fallback for undefined.
 */
const rules = () => Entry.getController(ChapterActivityController);
const pass = () => Entry.getController('LoverPassCardViewController');

/**
 * Stores whether the player has tapped the button of the opening page. It is stored for each room, because event runs
 * can have different rooms.
 */
const roomSeen = (): SeenFlag => seenOnDevice(`Chapter_activity_open_${rules()?.activityRoomId}`);
/**
 * True if the room is finished. Then the opening page explains once in each event run what hearts are still used for.
 */
const isRoomComplete = () => rules()?.isActivityRoomCompleted() ?? false;
const builtRoomSeen = new SeenInRun('lover_room_built', EVENT);

registerCenterEvent(EVENT, {
  isVisible: () => rules()?.showCenterBtn ?? false,
  onClick() {
    const event = rules();
    if (!event?.checkLevelCanPlayAndShowTip()) return;
    // The end is checked before the opening, so an ended event leads to the exchange of hearts and
    // never to the message for an event that has not started.
    if (event.isActivityEnd) Entry.getController('LoverCloseViewController')?.showView();
    else if (!event.isActivityOpen) showComingSoon();
    else if (roomSeen().isSeen) void visitEventRoom();
    else Entry.getController('LoverOpenViewController')?.showView();
  },
});

registerOpeningPage('LoverOpenView', {
  folder: `${FOLDER}/start/prefab`,
  event: EVENT,
  popup: 'LoverActivityOpenTask',
  invitation: {
    seenFlag: {
      get isSeen() {
        // An unfinished room needs only its own flag. Once it is finished, the page counts as
        // unseen again until `builtRoomSeen` is marked too, even if the player entered this room
        // in an earlier run.
        return roomSeen().isSeen && (!isRoomComplete() || builtRoomSeen.isSeen);
      },
      // Marks only the room. The flag for the finished room is set in `onClosed`.
      mark: () => roomSeen().mark(),
    },
    seenAfter: 'entering',
    isDue: () => rules()?.isPlayable ?? false,
    // Replaces the text only for a finished room. Otherwise no value is passed for `open_words`.
    getNodeValues: (): Readonly<Record<string, string>> =>
      isRoomComplete() ? { open_words: i18nManager.getLabel('lover_room_built') } : {},
    go: () => void visitEventRoom(),
  },
  // Checked on closing, so a page that invited to an unfinished room does not use up the later
  // explanation.
  onClosed: () => isRoomComplete() && builtRoomSeen.mark(),
});

registerOpeningPage('LoverCloseView', {
  folder: `${FOLDER}/end/prefab`,
  event: EVENT,
  popup: 'LoverActivityCloseTask',
  endContent: {
    // Never counts as seen, so that the page opens again until the hearts are exchanged.
    seenFlag: { isSeen: false, mark: () => {} },
    isDue: () => rules()?.hasHeartsToExchange ?? false,
    // With 5 hearts and 2 hearts for a star, this shows ×3 stars and ×5 hearts. Both are
    // calculated from the current balance and would be ×0 after the exchange.
    getNodeValues: () => ({ number: `×${rules()?.starsForHearts ?? 0}`, hearts: `×${rules()?.hearts ?? 0}` }),
    // A repeated call gets an empty list, because `exchange` pays once in a run.
    grantRewards: () => rules()?.exchange() ?? [],
  },
});

registerOrderShare({
  type: TaskRewardType.LoverValue,
  picture: 'icon_aixin',
  amount: ({ stars, taskType }) => rules()?.getRewardLoverCount(stars, taskType) ?? 0,
  // Depends on the pass and not on the room's rules: without a playable pass, orders give no
  // hearts either.
  isGiven: (board) => board === BoardType.MAIN && (pass()?.isPlayable ?? false),
  // The same share is credited twice, as hearts to spend on furniture and as points for the pass.
  giveShare(share) {
    rules()?.addResourceCount(share.count, share.from);
    pass()?.addOrderPoints(share);
  },
});

registerPass('LoverPassCard', {
  folder: `${FOLDER}/passCard/Prefab`,
  redDot: RedDotType.LoverPasscard,
  entrance: ClientActivityType.LOVER_PASS,
  isShownAfterEnd: () => true,
  cell: {
    name: 'LoverEntrance',
    template: 'remote/-activity/-lover/entrance/prefab/lover_entrance',
    animateIcons: animateHeart,
  },
  helpWindow: 'LoverRuleViewController',
  ranking: 'LoverActivityRankViewController',
  reminder: {
    popup: 'LoverPassCardRemindViewTask',
    key: 'com.game.remind.lover',
    figure: { file: 'LoverRetention', animation: 'idle' },
  },
});

registerHelpWindow('LoverRuleView', {
  folder: `${FOLDER}/rule`,
  seenFlag: new SeenInRun('lover_rule_activtiy', EVENT),
  run: () => rules()?.activity,
  // Hides the pass window before changing to the board. Without a pass controller, only the change
  // to the board happens.
  go() {
    pass()?.hideView();
    goToBoard();
  },
});

registerRanking('LoverActivity', {
  rulesSeenKey: 'lover_first_open',
  scrollEvent: EventName.LOVER_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP],
  yesterdayOn: [List.RANK_TYPE_DAY],
  entrance: ClientActivityType.LOVER_RANK,
  until: 'endOfShow',
  opening: { report: 'bp_rank_open' },
});

// Gives 100 directly to the pass, without going through `giveShare`.
registerTestAction('AddPluzz', (from) => pass()?.earn(100, from));

/**
 * Lets `Entry.getController` accept these names with the right types. It has no effect at runtime,
 * so a name added here still needs its registration above.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    LoverOpenViewController: BaseViewController;
    LoverCloseViewController: BaseViewController;
    LoverRuleViewController: HelpWindowController;
  }
}
