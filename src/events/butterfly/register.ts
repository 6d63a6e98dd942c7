/*
 * Takes effect when it is imported. Spent energy fills the pool, merges can then bring
 * butterflies, and items that leave the board become points for the pass, followed by their
 * animation. The callbacks look up the controller when they are called, and do nothing or return
 * undefined while there is none.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isMasked } from '#activity/playerLocation';
import { boardFocused, energySpent, markedItemsLeft } from '#board/boardMoments';
import { ButterFlyTypeChangedEvent } from '#board/items/ItemDefine';
import { type ButterFlyPayload, ButterFlyType } from '#board/marks/ButterFlyPayload';
import { registerMark } from '#board/marks/markDefinitions';
import { RedDotType } from '#common/redDots/RedDotType';
import { PlayerManager } from '#data/PlayerManager';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { introduce } from '../collecting/introduce';
import { registerMarkGuides } from '../collecting/registerMarkGuides';
import { ButterFlyView } from './ButterFlyView';
import { news } from './news';
import { showButterflies } from './showButterflies';

/* Registers the butterfly event with the board, the order bar, the pass and the ranking. */

const NAME = 'ButterFlyController';

const rules = () => Entry.getController(NAME);
const pass = () => Entry.getController('ButterFlyPassCardViewController');

energySpent.attach(NAME, (cost) => rules()?.pool.fill(cost));
registerMark<ButterFlyPayload>('butterFly', {
  rules,
  cell: {
    view: ButterFlyView,
    template: 'gameassets/-views/board-2/game_board/prefabs/game_board_bf',
    node: 'butterFly',
  },
  // Without a controller this gives undefined instead of a mark.
  createForMerge: (merged, next) => rules()?.drawMark(merged, next),
  // Only a coloured butterfly has a notice. The result of `introduce` goes back to the caller.
  onAdded(mark) {
    PlayerManager.sync();
    return mark.isColor ? introduce(news.colourful) : undefined;
  },
  guide: 'checkButterFlyAppearGuide',
  // The butterfly stays on its item as a normal one. If the item is worth 5 points, a coloured
  // butterfly costs the pool 10; expiry returns 5, and collecting it later gives the other 5.
  onExpired: (mark) => rules()?.changeButterFlyType(mark, ButterFlyType.Normal),
  changeEvent: ButterFlyTypeChangedEvent,
});
// `collect` has already added the points to the pass when the animation starts, so
// `showButterflies` must not add them again. For items that a tool has processed it returns no
// swarms, and nothing is shown.
markedItemsLeft.attach(NAME, (items, end, from) => {
  const event = rules();
  if (event) showButterflies(event.collect(items, end), from);
});
boardFocused.attach(NAME, () => rules()?.frenzy.announceEnd());

registerMarkGuides(rules, [
  ['ButterFlyAppearChecker', '220291'],
  ['ButterFlyCollectChecker', '220292'],
  ['ButterFlyBingeChecker', '220293'],
]);
// The pass cell below has the same name.
registerEntranceLocation('ButterflyEntrance', 'ButterflyEntrance');

// Refers to the help window and the ranking by the names of their controllers. Both are registered
// only further down, so the spelling has to agree.
registerPass('ButterFlyPassCard', {
  folder: 'remote/-butterfly/-passcard/main/prefab',
  redDot: RedDotType.ButterFlyCard,
  entrance: ClientActivityType.BUTTERFLY_PASS,
  cell: {
    name: 'ButterflyEntrance',
    template: 'remote/-butterfly/entrance/prefab/butterfly_entrance',
  },
  helpWindow: 'ButterFlyRuleViewController',
  ranking: 'ButtlyRankViewController',
  reminder: {
    popup: 'ButterFlyPassCardRemindViewTask',
    key: 'com.game.remind.butterfly',
    figure: { file: 'ButterFlyPopUp', animation: 'idle' },
  },
});

registerRanking('Buttly', {
  rulesSeenKey: 'buttly_first_open',
  scrollEvent: EventName.BUTTLY_RANK_SCROLLING,
  clockOn: [List.RANK_TYPE_GROUP],
  yesterdayOn: [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL],
  entrance: ClientActivityType.BUTTERFLY_RANK,
  opening: { report: 'bp_rank_open' },
});

registerHelpWindow('ButterFlyRuleView', {
  folder: 'remote/-butterfly/-passcard/rule',
  seenFlag: new SeenInRun('butterfly_rule_activtiy', EnActivityType.ACTIVITY_TYPE_BUTTERFLY),
  run: () => rules()?.activity,
  // Hides the pass before it goes to the board. Without a pass controller the player still gets to
  // the board.
  go: () => {
    pass()?.hideView();
    goToBoard();
  },
  popup: {
    name: 'ButterFlyRuleViewTask',
    flowAction: 'endAtOnce',
    // A missing controller counts as not playable, so the window doesn't open by itself then.
    isDue: () => !isMasked() && (rules()?.isPlayable ?? false),
  },
});

/**
 * Gives lookups of this controller by name their type. It has no effect at run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    ButterFlyRuleViewController: HelpWindowController;
  }
}
