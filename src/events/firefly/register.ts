/*
 * Connects the event with the rest of the game when it is imported; the import of `./guides` adds
 * the tutorials in the same way. Board moments such as spent energy or a placed item are passed to
 * the event controller, and the match page is reached through a side cell, an entrance and a
 * popup. The handlers look up their controllers at the time of the call and do nothing, or use a
 * default, if there is none.
 */
import { ActivityType } from '#activity/ActivityType';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { seenOnDevice } from '#activity/kit/pages/SeenFlag';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { showNotice } from '#activity/news/showNotice';
import { isMasked } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import {
  boardEntered,
  boardFocused,
  eventItemsProduced,
  isEventBottle,
  itemPlaced,
  reasonToStayOnBoard,
} from '#board/boardMoments';
import { BornActivityType } from '#board/items/ItemDefine';
import { registerMark } from '#board/marks/markDefinitions';
import { startGuide } from '#common/guides';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent } from '#data/saveMoments';
import { BoardType } from '#framework/constants/BoardType';
import { GamePreferenceKey } from '#framework/constants/GameConst';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType } from '#schema/pb';
import type { EventPackController } from '#store/eventPacks/EventPackController';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { Fireflies } from './Fireflies';
import { FireFlyRule, LANTERN_ITEM_ID } from './FireflyDefine';
import { FireflyEntrance } from './FireflyEntrance';
import { FireflyViewOpenType } from './FireflyMatchViewController';
import { FireflyProgressView } from './FireflyProgressView';
import './guides';
import { showFireflies, showLamps } from './showFireflies';
import { isLamp, isLit } from './things';

/* Registers the event with the board, the order bar, the windows and the packs. */

const NAME = 'FireflyController';

const EVENT = EnActivityType.ACTIVITY_TYPE_FIREFLY;
const FOLDER = 'remote/-firefly';
/** The player is reminded of the end of the event when at most this many seconds are left. */
const NOTICE_SECONDS = 12 * 3600;

const rules = () => Entry.getController(NAME);
const page = () => Entry.getController('FireflyMatchViewController');

// Registrations for the main board.

resourceSpent.attach(NAME, (type, amount) => {
  // Other resources are spent through the same hook, and they must not add points to the pool.
  if (type === ResourceType.Power) rules()?.onPowerConsume(amount);
});
registerMark('firefly', {
  rules,
  cell: {
    view: FireflyProgressView,
    template: 'gameassets/-views/board-2/game_board/prefabs/game_board_firefly_progress',
    node: 'firefly_progress',
  },
  effects: Fireflies,
  // The checks expect a cell, so the bare item is wrapped in an object with the same shape.
  hidesProducerMarker: (item) => isLit({ item }) || isLamp({ item }),
});
isEventBottle.attach(NAME, (itemId) => rules()?.isBottleItem(itemId));
// Returns the key of the text that explains why the item has to stay, or undefined if it may leave
// the board.
reasonToStayOnBoard.attach(NAME, (item) =>
  isLit({ item }) || rules()?.isBottleItem(item.itemId ?? '') ? 'tips_firefly04' : undefined,
);
eventItemsProduced.attach(NAME, ({ type, count }, producer) => {
  const event = rules();
  // `collect` runs before the animation starts, because it is evaluated as an argument. The
  // fireflies are therefore counted even if the animation is cut short, and nothing waits for it.
  if (event && type === BornActivityType.FIREFLY) void showFireflies(producer, event.collect(count));
});
itemPlaced.attach(NAME, ({ itemId = '' }, _grid, board) => {
  if (itemId !== LANTERN_ITEM_ID || board !== BoardType.MAIN) return;
  trackEvent('bottle_get', { bottle_id: itemId });
  // Saves the new lantern before the tutorial about it starts.
  PlayerManager.sync();
  startGuide('checkFireflyBottleGetGuide');
});
// Replaces lanterns that became full directly before the game was closed.
boardEntered.attach(NAME, (board) => {
  if (board === BoardType.MAIN) showLamps();
});

// Tells the player, once in each event run, that the lanterns will soon disappear.
const endNoticeSeen = new SeenInRun('firefly_last_day_', EVENT);
boardFocused.attach(NAME, (board) => {
  const event = rules();
  // Without an activity the end time is 0 and the difference is negative, which passes the time
  // check below. The check of `isPlayable` is what stops the notice then.
  const left = (event?.activity?.endOpenTime ?? 0) - TickManager.timestamp;
  if (board !== BoardType.MAIN || !event?.isPlayable || left > NOTICE_SECONDS || endNoticeSeen.isSeen || isMasked())
    return;
  // Marked only after all checks have passed, so a notice held back by an open window gets another
  // chance at the next focus. With 43201 seconds left it is still too early, with 43200 it is due.
  endNoticeSeen.mark();
  showNotice({ textKey: 'firefly_news_last_day', picture: `${FOLDER}/news/textures/lantern` });
});

// Registrations for the match.

registerSideCell({
  cell: FireflyEntrance,
  boards: [BoardType.MAIN],
  // The reward of a finished match can still be claimed after the end of play.
  isWanted: () => {
    const event = rules();
    // During play only `canJoinMatch` decides, even if it is false. The page is asked only when
    // the event cannot be played.
    return event?.isPlayable ? event.canJoinMatch : (page()?.canCheckShowView() ?? false);
  },
});
registerEventEntrance(ClientActivityType.FIREFLY_MATCH, rules, {
  open: () => page()?.tryEnterView(),
  until: 'endOfShow',
});
// Uses the same check as the side cell after the end of play, so a finished match can also bring
// up the page by itself.
registerPopup('FireflyViewTask', {
  view: 'FireflyMatchViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => page()?.canCheckShowView() ?? false,
  open: () => page()?.showView(FireflyViewOpenType.WindUpFormOpenGame),
});

registerHelpWindow('FireflyRuleView', {
  folder: `${FOLDER}/ruleview/prefab`,
  seenFlag: seenOnDevice(FireFlyRule.FireflyRulePrefKey),
  secondsPerPicture: 0.4,
  run: () => rules()?.activity,
  report: () => ({ activity_name: '萤火之森' }),
  go() {
    // The match page can be open behind the help window and would otherwise cover the board that
    // the player is sent to.
    page()?.hideView();
    goToBoard();
  },
  popup: {
    name: 'FireflyRuleViewTask',
    flowAction: 'goOnWhenClosed',
    isDue: () => !isMasked() && (rules()?.isPlayable ?? false),
  },
});

// If the controller of the light animation does not exist, `mayOffer` is true, because nothing is
// there to be covered.
registerEventPacks('FireflyGiftPack', {
  event: EVENT,
  rows: ActivityType.Firefly,
  folder: `${FOLDER}/gift`,
  entrance: ClientActivityType.FIREFLY_GIFT,
  offer: {
    when: 'fromOpening',
    after: 'eventPacksAfter',
    left: GamePreferenceKey.FireflyGiftPackShowCountKey,
    type: 2,
    // The window must not cover the animation in which a producer lights up.
    mayOffer: () => !Entry.getController('FireflyEventAnimViewController')?.isViewVisible,
  },
  report: { opened: 'threelevel_gift_open', name: 'firefly' },
});

/**
 * Adds the controllers of the help window and the packs to the type map, so that lookups by these
 * names are typed. It has no effect at run time, and the names must match the registrations above.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    FireflyRuleViewController: HelpWindowController;
    FireflyGiftPackController: EventPackController;
    FireflyGiftPackViewController: EventPackViewController;
  }
}
