/*
 * Connects the rules and windows of the event to the rest of the game when this module is
 * imported. Gained levels and earned stars flow into the rules, and the state of the rules then
 * decides what is shown: entrances, red dot, countdown, windows and tutorials. The controllers are
 * looked up anew in each callback, not at import. If one is not available, conditions fall back to
 * false and the countdown to 0, so nothing of the event appears.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { isInBoard } from '#activity/playerLocation';
import { registerPopup } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { levelGained, resourceEarned } from '#data/saveMoments';
import { BoardType } from '#framework/constants/BoardType';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { isNew, pointAt } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { DreamEntrance } from './DreamEntrance';

/* Registers the dream path with the order bar, the entrances, the automatic windows and the tutorials. */

const rules = () => Entry.getController('DreamActivityController');
const page = () => Entry.getController('DreamActivityViewController');
/**
 * Hides the browser's global `window` within this module.
 */
const window = () => Entry.getController('DreamRuleViewController');

// Tried at each level gain. The controller decides whether the level fits and whether the event
// has already taken place.
levelGained.attach('DreamActivityController', () => rules()?.tryJoinActivity());
// Only stars of the main game count. The stars of cups have their own type, `CupStar`.
resourceEarned.attach('DreamActivityController', (type, amount, _by, from) => {
  if (type === ResourceType.Star) rules()?.tryAddValue(amount, from);
});
// Sets the count of today's automatic openings back to 0, so that the page can open by itself once
// on the new day.
newDay.attach('DreamActivityController', () => page()?.tryResetTodayShowViewTag());

registerSideCell({ cell: DreamEntrance, boards: [BoardType.MAIN], isWanted: () => rules()?.isPlayable ?? false });
registerEntrance(ClientButtonType.DREAM, {
  canShow: () => rules()?.isPlayable ?? false,
  onClick: () => page()?.showView({ showViewType: 'a' }),
  countDown: () => rules()?.timeLeft ?? 0,
  redDot: RedDotType.DreamActivity,
});
// The type must be the same as `redDot` of the entrance above, or the entrance would not show the
// result of this condition.
RedDotManager.setCondition(RedDotType.DreamActivity, () => rules()?.hasRedDot ?? false);

registerPopup('DreamStartViewTask', {
  view: 'DreamRuleViewController',
  flowAction: 'goOnWhenClosed',
  isInvitation: () => true,
  isDue: () => rules()?.canShowRuleView ?? false,
  open: () => window()?.showStartView(),
});
// `DreamRuleViewController` also opens this window by itself when other windows close.
// `showEndView` does nothing while the window is visible, so the two ways do not collide. Closing
// the window settles the event, which makes `needSettle` false.
registerPopup('DreamEndViewTask', {
  view: 'DreamRuleViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => rules()?.needSettle ?? false,
  open: () => window()?.showEndView(),
});
registerPopup('DreamViewOnlinePopTask', {
  view: 'DreamActivityViewController',
  flowAction: 'goOnWhenClosed',
  // Only asks whether the page is due. The day's opening is used up by `tryOnlineShowView`, not by
  // this check.
  isDue: () => page()?.canOnlineShowView() ?? false,
  open: () => page()?.tryOnlineShowView(),
});

/**
 * Needed twice below: as the guide's own id and for `pointAt`. Both must agree.
 */
const START_GUIDE = '220040';
registerGuide(
  'DreamActivityStartChecker',
  START_GUIDE,
  (name) =>
    isNew(name) &&
    rules()?.isPlayable === true &&
    pointAt(START_GUIDE, isInBoard() ? 'DreamBoardEntrance' : 'DreamMainEntrance'),
);
// Can start only while the event's page is open, since it points to a button on that page.
registerGuide('DreamToBoardChecker', '220041', (name) => isNew(name) && page()?.getView()?.isActive() === true);
// The names of these two locations must match those that the start guide chooses between,
// depending on whether the player is in the board.
registerLocation('DreamMainEntrance');
registerEntranceLocation('DreamBoardEntrance', 'DreamEntrance');
// Yields undefined while the page has no view.
registerLocation('DreamGoBoardBtn', () => page()?.getView()?.getGoBoardBtnRect());
registerStep('openDreamView', () => page()?.guideShowView());
// The step stays pending for the delay after the change to the board has been requested, because
// `goToBoard` itself is not awaited.
registerStep('DreamToBoard', async () => {
  page()?.goToBoard();
  await delayPromise(1.5);
});
