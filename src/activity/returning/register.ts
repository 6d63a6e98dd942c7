/*
 * Hooks the welcome gifts into the game as soon as the module is imported. The callbacks look up
 * the controller only when they run; if there is none, conditions answer false and actions do
 * nothing.
 */
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { newDay } from '../day/newDay';
import { registerEntrance } from '../entrances/Entrance';
import { registerPopup } from '../popups/Popup';
import { type ReturningOpening, ReturningOpenType } from './ReturningViewController';

/* Registers the welcome gifts: their automatic window, their entrance and their daily reset. */

const returning = () => Entry.getController('ReturningViewController');

registerPopup('ReturningTask', {
  view: 'ReturningViewController',
  flowAction: 'goOnWhenClosed',
  isUrgent: true,
  isDue: () => returning()?.canShowView() ?? false,
  // `ReturningView` keeps `call` and runs it from `onClose`.
  open: (call) => returning()?.showView({ type: ReturningOpenType.GameStart, call } satisfies ReturningOpening),
});

registerEntrance(ClientButtonType.RETURNING, {
  // Unlike the automatic window, the entrance stays after today's claim, for as long as the round
  // is active.
  canShow: () => returning()?.isInitiate() ?? false,
  onClick: () => {
    returning()?.report('icon_click');
    returning()?.showView({ type: ReturningOpenType.Entrance } satisfies ReturningOpening);
  },
});

newDay.attach('ReturningViewController', () => {
  const controller = returning();
  if (!controller) return;
  controller.tryBeginNewRound();
  // Lets `tryShowViewOnGame` open the window once more on the new day.
  controller.showFirstOnDay = false;
});
