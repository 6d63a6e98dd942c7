/*
 * Registers the dumpling event with the shared event kit when the module is imported. Producing an
 * item leads to earnDough, the entrance leads to the board or the opening page, and the opening
 * page doubles as the end page that pays out the energy. Pass, ranking and help window are
 * described by options only. The callbacks look up the controllers when they run, and most fall
 * back to a neutral value if one is missing.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { type OpeningPageController, registerOpeningPage } from '#activity/kit/pages/openingPage';
import { seenInRecord } from '#activity/kit/pages/SeenFlag';
import { itemProduced } from '#board/boardMoments';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { registerPass } from '#pass/registerPass';
import { registerRanking } from '#rank/registerRanking';
import { EnActivityType, EnRankType as List } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { endPageSeen, isEndPageDue, rulesSeen } from './YuanXiaoBoardViewController';
import { YuanXiaoEntrance } from './YuanXiaoEntrance';

/* Connects the dumpling event to the board, the order bar, entrances and automatic windows. */

const EVENT = EnActivityType.ACTIVITY_TYPE_YUAN_XIAO;
const FOLDER = 'remote/-activity/-yuanxiao';
const LISTS = [List.RANK_TYPE_DAY, List.RANK_TYPE_GROUP, List.RANK_TYPE_TOTAL];

const rules = () => Entry.getController('YuanXiaoController');
const page = () => Entry.getController('YuanXiaoBoardViewController');
const opening = () => Entry.getController('YuanXiaoOpenViewController');
/** True if the player has ever earned dough. Then pass and ranking can still be opened after the end of play. */
const isInvited = () => rules()?.hasHadDough ?? false;

itemProduced.attach('YuanXiaoController', (result, at) => rules()?.earnDough(result, at));

registerEventCell(YuanXiaoEntrance, rules);
registerEventEntrance(ClientActivityType.YUAN_XIAO, rules, {
  open: openEntrance,
  // One finished dumpling still lying on the board can be enough, because the reward counts it as
  // well.
  until: () => rules()?.hasUnclaimedEnergy ?? false,
});

/** Opens the dumpling board or the opening page. If the player's level is too low, only shows a message. */
function openEntrance(): void {
  const event = rules();
  // Comes first, because this check also shows the message about the level.
  if (!event?.checkLevelCanPlayAndShowTip()) return;
  // Taking part is recorded by the opening page or by opening the board while the event is
  // playable.
  if (event.isActivityOpen && event.isParticipated) page()?.showView();
  else opening()?.showView();
}

registerOpeningPage('YuanXiaoOpenView', {
  folder: `${FOLDER}/openview/prefab`,
  event: EVENT,
  popup: 'YuanXiaoOpenTask',
  invitation: {
    seenFlag: seenInRecord(() => rules()?.record, 'participate'),
    seenAfter: 'entering',
    isDue: () => rules()?.isPlayable ?? false,
  },
  endContent: {
    seenFlag: endPageSeen,
    isDue: isEndPageDue,
    getNodeValues() {
      const { reward = 0 } = rules() ?? {};
      // A reward of 25 gives "+25" and shows the node with the reward. A reward of 0 shows the
      // other node instead.
      return { reward_value: `+${reward}`, with_reward: reward > 0, no_reward: !reward };
    },
    // Settling first hands in finished dumplings left on the board, so the payout matches the
    // amount shown, which already includes them. A repeated call finds a count of 0 and grants
    // nothing.
    grantRewards: () => rules()?.settle() ?? [],
  },
});

registerHelpWindow('YuanXiaoRuleView', {
  folder: `${FOLDER}/rule/prefab`,
  seenFlag: rulesSeen,
  run: () => rules()?.activity,
  go() {
    // Help can be opened from either window, so both are hidden before the main board is shown.
    for (const window of [Entry.getController('YuanxiaoPassViewController'), page()]) window?.hideView();
    goToBoard();
  },
});

// The pass gets one point each time earnDough gives dough, also the first time, when the player
// receives three pieces.
registerPass('YuanxiaoPass', {
  folder: 'remote/-passcard/yuanxiao/prefab',
  redDot: RedDotType.YuanXiaoPass,
  entrance: ClientActivityType.YUAN_XIAO_PASS,
  isShownAfterEnd: isInvited,
  helpWindow: 'YuanXiaoRuleViewController',
  ranking: 'YuanXiaoRankViewController',
  rankingUntil: isInvited,
  reminder: {
    popup: 'YuanXiaoPassCardRemindViewTask',
    key: 'com.game.remind.yuanxiao',
    figure: { file: 'tuiche', animation: 'idle', scale: 1.2 },
  },
});

// The key for the ranking's rules differs from the one in rulesSeen, so seeing one help window
// does not mark the other.
registerRanking('YuanXiao', {
  rulesSeenKey: 'YuanXiao_first_open',
  scrollEvent: EventName.YUANXIAO_RANK_SCROLLING,
  clockOn: LISTS,
  yesterdayOn: [List.RANK_TYPE_DAY],
  entrance: ClientActivityType.YUAN_XIAO_RANK,
  until: isInvited,
  opening: { report: 'bp_rank_open' },
  openPlayPage() {
    page()?.hideView();
    goToBoard();
  },
});

// Switches the flag on and off. It lives on the controller and not in the save, so it starts as
// false.
registerTestAction('MustMergeDumpling', () => {
  const event = rules();
  if (event) event.mustBornDumplingFlag = !event.mustBornDumplingFlag;
});

/**
 * Adds the two controllers to the type map, so that getController accepts their names and returns
 * the right types. This has no effect at run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    YuanXiaoOpenViewController: OpeningPageController;
    YuanXiaoRuleViewController: HelpWindowController;
  }
}
