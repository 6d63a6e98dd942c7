/*
 * Makes its registrations once, when the module is imported, and keeps no event state here. The
 * callbacks that need the rules look up `BalloonController` when they run. Board moments drive
 * that controller: spent energy fills its pool, a merge asks it for a mark, and items that leave
 * the board go through `collect()` to `showBalloons()`. The pass, the ranking, the packs and the
 * help window are mostly described by data, tied together by controller names and entrance types.
 */
import { ActivityType } from '#activity/ActivityType';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isMasked } from '#activity/playerLocation';
import { boardEntered, boardFocused, energySpent, markedItemsLeft, reasonToStayOnBoard } from '#board/boardMoments';
import { BalloonTypeChangedEvent } from '#board/items/ItemDefine';
import { BalloonPayload, BalloonType } from '#board/marks/BalloonPayload';
import { registerMark } from '#board/marks/markDefinitions';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerPass } from '#pass/registerPass';
import { ClimbingPassView } from '#pass/screen/ClimbingPassView';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { introduce } from '../collecting/introduce';
import { registerMarkGuides } from '../collecting/registerMarkGuides';
import { BalloonView } from './BalloonView';
import { LimitBalloon } from './LimitBalloon';
import { news } from './news';
import { showBalloons } from './showBalloons';

/* Registers the balloon event with the board, the order bar, the pass, the ranking and the store. */

const NAME = 'BalloonController';

/**
 * Functions, not constants: the lookup happens at each call, so the import of this module does not
 * need the controllers to exist. The callbacks below accept undefined and then do nothing or
 * return undefined or false.
 */
const rules = () => Entry.getController(NAME);
const pass = () => Entry.getController('BalloonPassCardViewController');

energySpent.attach(NAME, (cost) => rules()?.pool.fill(cost));
registerMark<BalloonPayload>('balloon', {
  rules,
  cell: {
    view: BalloonView,
    template: 'gameassets/-views/board-2/game_board/prefabs/game_board_balloon',
    node: 'balloon',
  },
  effects: LimitBalloon,
  // Gives undefined if there is no controller, so that a merge then gets no balloon from here.
  createForMerge: (merged, next, hasBubble) => rules()?.drawMark(merged, next, hasBubble),
  // Only a naughty balloon is introduced with a notice. For other balloons the result is
  // undefined.
  onAdded: (mark) => (mark.isLimit ? introduce(news.naughty) : undefined),
  guide: 'checkBalloonAppearGuide',
  isAvoidedByOrders: true,
  // The bubble gets a new payload with just the type and the time of the source mark. Other fields
  // keep the initial values of `BalloonPayload`, and the two marks do not share one object.
  createForBubble: ({ type, appearTime }) => Object.assign(new BalloonPayload(), { type, appearTime }),
  // Expiry changes the type of the mark to normal. It does not ask the rules to remove the mark.
  onExpired: (mark) => rules()?.changeBalloonType(mark, BalloonType.NORMAL),
  changeEvent: BalloonTypeChangedEvent,
});
// The returned key is the reason to stay. Items without a balloon, or with an ordinary one, give
// undefined.
reasonToStayOnBoard.attach(NAME, ({ payload }) => (payload.balloon?.isLimit ? 'ball_no_storage' : undefined));
// `collect()` runs first and settles the result, then `showBalloons()` only presents it. `from` is
// the start point for swarms that have no cell of their own.
markedItemsLeft.attach(NAME, (items, end, from, board) => {
  const event = rules();
  if (event) showBalloons(event.collect(items, end, board), from, board);
});
boardEntered.attach(NAME, (type) => rules()?.enterBoard(type));
boardFocused.attach(NAME, () => rules()?.frenzy.announceEnd());

registerMarkGuides(rules, [
  ['BalloonAppearChecker', '220371'],
  ['BalloonCollectChecker', '220372'],
  ['BalloonBingeChecker', '220373'],
]);
registerEntranceLocation('BalloonEntrance', 'BalloonEntrance');

registerPass('BalloonPassCard', {
  folder: 'remote/-passcard/-balloonpasscard/passcard/prefab',
  screen: ClimbingPassView,
  climb: { idleAnimation: 'daiji', climbAnimation: 'shangshen' },
  redDot: RedDotType.BalloonCard,
  entrance: ClientActivityType.BALLOON_PASS,
  cell: {
    name: 'BalloonEntrance',
    template: 'remote/-balloon/entrance/prefab/balloon_entrance',
    points: 'balloon',
    boards: [BoardType.MAIN, BoardType.CUP],
  },
  helpWindow: 'BalloonRuleViewController',
  ranking: 'BalloonRankViewController',
  rankingUntil: 'endOfShow',
  reminder: {
    popup: 'BalloonPassCardRemindViewTask',
    key: 'com.game.remind.balloon',
    figure: { file: 'BalloonPopUp', animation: 'idle' },
  },
});

registerRanking('Balloon', {
  rulesSeenKey: 'Balloon_first_open',
  scrollEvent: EventName.BALLOON_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  yesterdayOn: [List.RANK_TYPE_DAY],
  entrance: ClientActivityType.BALLOON_RANK,
  until: 'endOfShow',
  opening: { report: 'bp_rank_open' },
});

registerEventPacks('BalloonGiftPack', {
  event: EnActivityType.ACTIVITY_TYPE_BALLOON,
  rows: ActivityType.Balloon,
  folder: 'remote/-balloon/gift',
  entrance: ClientActivityType.BALLOON_GIFT,
  offer: { when: 'fromOpening', after: 'eventPacksAfter', left: 'BalloonGiftPackShowTime', type: 2 },
  report: { opened: 'threelevel_gift_open', name: 'ball' },
});

registerHelpWindow('BalloonRuleView', {
  folder: 'remote/-balloon/rule',
  seenFlag: new SeenInRun('balloon_rule_activtiy', EnActivityType.ACTIVITY_TYPE_BALLOON),
  run: () => rules()?.activity,
  // The pass is hidden before the change to the board. The `?.` lets the change happen even if
  // there is no pass controller.
  go: () => {
    pass()?.hideView();
    goToBoard();
  },
  popup: {
    name: 'BalloonRuleViewTask',
    flowAction: 'goOnWhenClosed',
    // Both conditions must hold, and without a controller the popup is not due.
    isDue: () => !isMasked() && (rules()?.isPlayable ?? false),
  },
});

// Fills the same pool as `energySpent` above, so it acts like 100 spent energy.
registerTestAction('AddBf', () => rules()?.pool.fill(100));
registerTestAction('AddFlower', () => pass()?.addExpAndUplevel(30));

/**
 * Adds the type for lookups by this name. It has no effect at run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    BalloonRuleViewController: HelpWindowController;
  }
}
