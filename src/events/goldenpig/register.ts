/*
 * Connects the event to the shared systems, which call back into its controllers. All
 * registrations run when the module is imported, but the controllers are looked up inside the
 * callbacks, at each call. So no controller has to exist during the import, and while one is
 * missing the callbacks do nothing or return a neutral value such as 0 or false.
 */
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { isInMainModule } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { BoardType } from '#framework/constants/BoardType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { registerPass } from '#pass/registerPass';
import { TwoTrackPassView } from '#pass/screen/TwoTrackPassView';
import { EnActivityType } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { registerOrderShare } from '#tasks/payout/orderShares';
import { TaskRewardType } from '#tasks/TaskInterface';
import { GoldenPigEntrance } from './GoldenPigEntrance';

/* Registers the event with the order bar, the orders, the windows and its pass. */

const FOLDER = 'remote/-activity/-goldenpig/passcard/prefab';
/** Boards whose orders give beans. */
const BOARDS = [BoardType.MAIN, BoardType.CUP];

const rules = () => Entry.getController('GoldenPigController');
const pass = () => Entry.getController('GoldenPigPassCardViewController');
const page = () => Entry.getController('GoldenPigActivityViewController');
/**
 * Given to the entrance as `until`, for the time after play has ended. False without a controller.
 */
const canStillDraw = () => rules()?.canDrawAfterPlay() ?? false;

registerEventCell(GoldenPigEntrance, rules, { boards: BOARDS });
registerEventEntrance(ClientActivityType.GOLDEN_PIG, rules, {
  open: () => page()?.showView(),
  redDot: RedDotType.GoldenPig,
  until: canStillDraw,
});
RedDotManager.setCondition(RedDotType.GoldenPig, () => rules()?.hasRedDot ?? false);

registerOrderShare({
  type: TaskRewardType.GoldenPigValue,
  picture: 'res_31',
  // The amount depends on the stars, the kind of the order and the player's rate: 30 stars at a
  // rate of 1.2 give 36 beans.
  amount: ({ stars, taskType }) => rules()?.getRewardBeanCount(stars, taskType) ?? 0,
  // Both conditions are needed: an order on another board gives no beans, and neither does any
  // order after play has ended.
  isGiven: (board) => BOARDS.includes(board) && (rules()?.isPlayable ?? false),
  giveShare(share) {
    // The same share counts twice, as beans for draws and as points for the pass. The two lookups
    // are independent, so a missing pass does not stop the beans.
    rules()?.addResourceCount(share.count);
    pass()?.addOrderPoints(share);
  },
});

registerPopup('GoldenPigActivityOpenTask', {
  view: 'GoldenPigActivityViewController',
  flowAction: 'endWhenOpened',
  isInvitation: () => true,
  getEndTime: () => rules()?.activity?.endOpenTime ?? 0,
  // The invitation is for players who have not participated yet. It also waits until the player is
  // in the main module.
  isDue: () => isInMainModule() && rules()?.isPlayable === true && !rules()?.isParticipated,
  open: () => page()?.showView('invitation'),
});

/**
 * One object for both the pass and its help window, so that the two share a single flag.
 */
const rulesSeen = new SeenInRun('Scratch_pass_rule_activtiy', EnActivityType.ACTIVITY_TYPE_GOLDEN_PIG);
registerPass('GoldenPigPassCard', {
  folder: FOLDER,
  screen: TwoTrackPassView,
  redDot: RedDotType.GoldenPigPass,
  helpWindow: 'GoldenPigPassCardRuleViewController',
  rulesSeen,
  openPlayPage: () => page()?.goToBoard(),
});
registerHelpWindow('GoldenPigPassCardRuleView', { folder: FOLDER, seenFlag: rulesSeen });

// Needs both a new guide and at least one possible draw. The guide for the hit has no condition on
// draws, and 'GoldenPigClickChecker' does not check `isNew`.
registerGuide('GoldenPigPigChecker', '220118', (name) => isNew(name) && (rules()?.draws ?? 0) > 0);
registerGuide('GoldenPigHitPigChecker', '220117', isNew);
registerGuide('GoldenPigClickChecker', '220122', () => (rules()?.draws ?? 0) > 0);
// The step arrives as text, but the view expects a number. Without an open view there is no
// rectangle.
registerLocation('GoldenPig', ([step]) => page()?.getView()?.getGuideRect(Number(step)));
// Step '1' hits the pig. Every other step draws a card.
registerStep('GoldenPig', ([step]) => {
  // The step of the tutorial ends now and does not wait for the animation.
  void (step === '1' ? page()?.getView()?.hit() : page()?.getView()?.draw());
});

// Adds to the beans and to the pass together, as a finished order does.
registerTestAction('LogSyncCount', (from) => {
  rules()?.addResourceCount(1000);
  pass()?.earn(1000, from);
});

/**
 * Adds the name to the types only, so that lookups by this name are typed. It creates nothing at
 * run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    GoldenPigPassCardRuleViewController: HelpWindowController;
  }
}
