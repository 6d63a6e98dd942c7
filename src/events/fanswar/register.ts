/*
 * Connects the event to the rest of the game when the module is imported. Board moments lead to
 * the rules, the entrance leads to the match page, and the popup and the red dot ask the rules
 * whether they are due. All callbacks look up the controllers when they run, so importing this
 * module does not need them to exist.
 */
import { goToBoard } from '#activity/kit/board/goToBoard';
import { registerEventCell, registerEventEntrance } from '#activity/kit/eventEntrances';
import { type HelpWindowController, registerHelpWindow } from '#activity/kit/pages/helpWindow';
import { SeenInRun } from '#activity/kit/pages/SeenInRun';
import { registerPopup } from '#activity/popups/Popup';
import { doubleEnergySpent, mergeScored } from '#board/boardMoments';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EnActivityType } from '#schema/pb';
import { registerTestAction } from '#shell/testpanel/testActions';
import { FansWarEntrance } from './FansWarEntrance';

/* Registers the fan meeting with the board, the order bar, the entrances and the automatic windows. */

const rules = () => Entry.getController('FansWarController');
const page = () => Entry.getController('FansWarMatchViewController');

// Called without an argument, which counts as one merge. The rules decide whether it gives fans:
// before the player has joined, it gives none.
mergeScored.attach('FansWarController', () => rules()?.addUserScore());
doubleEnergySpent.attach('FansWarController', () => rules()?.addUserScore());

registerEventCell(FansWarEntrance, rules);
registerEventEntrance(ClientActivityType.ONE_ON_ONE_FANS_MAIN, rules, {
  open: () => page()?.showView(),
  redDot: RedDotType.OneOnOneFansMain,
});

RedDotManager.setCondition(RedDotType.OneOnOneFansMain, () => rules()?.needsInvitation ?? false);

registerPopup('FansWarOpenViewTask', {
  view: 'FansWarOpenViewController',
  flowAction: 'goOnWhenClosed',
  isInvitation: () => true,
  getEndTime: () => rules()?.activity?.endOpenTime ?? 0,
  // Due until the player has joined. Without a controller the expression is undefined, which `??
  // false` turns into false.
  isDue: () => (rules()?.isPlayable && !rules()?.isParticipated) ?? false,
});

registerHelpWindow('FansWarRuleView', {
  folder: 'remote/-activity/-fanswar/rule-2/prefab',
  seenFlag: new SeenInRun('FansWar_Rule_first_open', EnActivityType.ACTIVITY_TYPE_ONE_ON_ONE_FANS),
  run: () => rules()?.activity,
  // Hides the match page first, so that it does not stay open over the board.
  go() {
    page()?.hideView();
    goToBoard('here');
  },
});

// The number counts merges, not fans: at 20 fans for each merge, 30 of them give 600, or less if
// the round has fewer left.
registerTestAction('AddFansCount', () => rules()?.addUserScore(30));
registerTestAction('AddAIFansCount', () => rules()?.addAIScore(3));

/**
 * Adds the help window's controller to the shared type map. This has no effect at run time.
 */
declare module '#framework/classes/Controllers' {
  interface Controllers {
    FansWarRuleViewController: HelpWindowController;
  }
}
