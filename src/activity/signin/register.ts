/*
 * Importing this module is enough to connect the sign-in to the shared systems. Each callback
 * looks the controller up when it is called, and answers false or does nothing while there is
 * none, so the controller needn't exist at import time.
 */
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { newDay } from '../day/newDay';
import { registerEntrance } from '../entrances/Entrance';
import { registerPopup, type WindowPopup } from '../popups/Popup';
import { type SignInOpening, SignOpenType } from './SignInViewController';

/* Registers the sign-in: its automatic windows, entrance, red dot and daily reset. */

const signIn = () => Entry.getController('SignInViewController');

const popup: WindowPopup = {
  view: 'SignInViewController',
  flowAction: 'goOnWhenClosed',
  isDue: () => signIn()?.isOnGameStartOpen() ?? false,
  open: (finishCall) => signIn()?.showView({ type: SignOpenType.BeiDong, finishCall } satisfies SignInOpening),
};
// The copy keeps `isUrgent` out of `popup`, which the second name uses as it is.
registerPopup('SignInTask', { ...popup, isUrgent: true });
registerPopup('UpLevelSignInTask', popup);

registerEntrance(ClientActivityType.SIGN_IN, {
  redDot: RedDotType.SignIn,
  canShow: () => signIn()?.canShow() ?? false,
  onClick: () => signIn()?.showView({ type: SignOpenType.Button } satisfies SignInOpening),
});

RedDotManager.setCondition(RedDotType.SignIn, () => signIn()?.isHaveCanReceiveGift() ?? false);

// isOnGameStartOpen() is false while this flag is set, so without the reset the window would open
// automatically only once per event run.
newDay.attach('SignInViewController', () => {
  const controller = signIn();
  if (controller) controller.todayIsOpened = false;
});
