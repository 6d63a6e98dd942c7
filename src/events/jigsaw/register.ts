/*
 * Attaches the event to shared hooks and registries as a side effect of its import, so importing
 * it once is enough. The handlers look up their controllers when they are called, and do nothing
 * or return a neutral value if one is missing. A box passes through two hooks: one tells whether
 * it can be opened now, the other opens it, gives a pass point and shows the piece. The second
 * does not repeat the checks of the first.
 */
import { ActivityType } from '#activity/ActivityType';
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { canEventTakeResource, giveResourceToEvent } from '#board/boardMoments';
import { prefetchRequested } from '#common/prefetchRequested';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils, RewardType } from '#common/rewards/FunctionsUtils';
import { ClientActivityType, ClientButtonType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { TipsManager } from '#framework/views/TipsManager';
import { registerPass } from '#pass/registerPass';
import { make } from '#schema/codec';
import { EnActivityType, EnRewardType, RewardItemSchema } from '#schema/pb';
import { loadPiecePicture } from '#shell/rewards/piecePicture';
import { countersShown } from '#shell/status/countersShown';
import type { EventPackViewController } from '#store/eventPacks/EventPackViewController';
import { registerEventPacks } from '#store/eventPacks/registerEventPacks';
import { JigsawEntrance } from './JigsawEntrance';
import { JigsawOpenSource } from './JigsawViewController';

/* Connects the jigsaw event to the board, the order bar, entrances and automatic windows. */

const NAME = 'JigsawController';
const EVENT = EnActivityType.ACTIVITY_TYPE_JIGSAW;

/**
 * These are functions because a controller may not exist yet when this module is loaded. A stored
 * result could stay undefined.
 */
const rules = () => Entry.getController(NAME);
const page = () => Entry.getController('JigsawViewController');
const pass = () => Entry.getController('JigsawPassCardViewController');

// Hooks for boxes on the board

canEventTakeResource.attach(NAME, ({ resType }) => {
  const event = rules();
  // Undefined means that this hook has no answer, for example for another resource. False, further
  // down, is a refusal.
  if (resType !== ResourceType.Jigsaw || !event) return undefined;
  if (!event.isActivityOpen) TipsManager.instance?.show('activity_offline');
  else if (event.isPlayable && !event.isReady) {
    // The odds load in the background, so this attempt is still refused with a message. A later
    // one can succeed.
    void event.loadOdds();
    TipsManager.instance?.show('UI_wlyc');
  }
  // An event that is open but not playable is refused without a message.
  return event.isPlayable && event.isReady;
});

giveResourceToEvent.attach(NAME, ({ type }, from) => {
  const event = rules();
  if (type !== ResourceType.Jigsaw || !event) return undefined;
  // This already adds the piece to the player's count. The reward object below only describes it
  // for the window.
  const piece = event.openBox();
  // Each box earns one point for the pass. Without a pass controller, the box still opens.
  pass()?.earn(1, from);
  const shown = { type: EnRewardType.REWARD_TYPE_OMNIPOTENT_PUZZLE, itemId: String(piece), amount: 1 };
  FunctionsUtils.showFullScreenRewardViewWithPbData([make(RewardItemSchema, shown)], undefined, {
    rewardType: RewardType.PUZZLE,
  });
  return true;
});

// Opens a friend's gift if the player has started the game with its link.
countersShown.attach(NAME, () => rules()?.getGiveJigsaw());

// The picture comes from the event page, so the result is undefined while that controller is
// missing.
loadPiecePicture.attach(NAME, (piece) => page()?.getNumJigsawImageByPoint(piece));

// Registration of cells, entrances and windows

registerEventCell(JigsawEntrance, rules);
registerEventEntrance(ClientActivityType.JIGSAW, rules, {
  open: () => page()?.showView(JigsawOpenSource.Entrance),
  redDot: RedDotType.Jigsaw,
  until: 'endOfShow',
});
// Without a controller there is no dot.
RedDotManager.setCondition(RedDotType.Jigsaw, () => rules()?.hasPlaceablePiece ?? false);

prefetchRequested.attach(NAME, (add) => {
  // Adds no folders for players who cannot play the event, which saves them the download.
  if (rules()?.isPlayable) add('remote/-jigsaw/mainview', 'remote/-jigsaw/completeview', 'remote/-jigsaw/jigsawnum');
});

registerHelpWindow('JigsawRuleView', {
  folder: 'remote/-jigsaw/ruleview',
  seenFlag: new SeenInRun('jigsaw_rule_view_open', EVENT),
  // Read at each call, so the window follows the current run.
  run: () => rules()?.activity,
  report: () => ({ activity_name: 'pluzz' }),
  go: () => {
    // Hides the event page before the change to the board.
    page()?.hideView();
    goToBoard();
  },
  popup: { name: 'JigsawRuleViewTask', flowAction: 'endWhenOpened', isDue: () => rules()?.isPlayable ?? false },
});

registerPass('JigsawPassCard', {
  folder: 'remote/-passcard/jigsawpasscard/Prefab',
  redDot: RedDotType.JigsawPasscard,
  entrance: ClientActivityType.JIGSAW_PASS,
  // Does not depend on the player's progress in the pass.
  isShownAfterEnd: () => true,
});

registerEventPacks('ActivityPackage', {
  event: EVENT,
  rows: ActivityType.Jigsaw,
  folder: 'remote/-activity/jigsawGiftBox/prefab',
  entrance: ClientButtonType.ACTIVITY_PACKAGE,
  slot: 'giftActivityIdTwo',
  offer: { when: 'withPage', after: 'pagePacksAfter', left: 'ActivityPackageShowTime', type: 4 },
  report: { opened: 'puzzle_gift_open', name: 'pluzz', trigger: 'pluzz' },
});

/**
 * Merges these names into the shared interface for the type checker only. It creates no
 * controllers at run time, so the names must match the registrations above.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    ActivityPackageViewController: EventPackViewController;
    JigsawRuleViewController: HelpWindowController;
  }
}
