/*
 * Connects the invitation controller to the main screen's entrance, its red dot and the change of
 * day. The controller is looked up at each call, and without it the entrance stays hidden.
 */
import { newDay } from '#activity/day/newDay';
import { registerEntrance } from '#activity/entrances/Entrance';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';

/* Registers the entrance and the red dot of the invitations. */

const invitations = () => Entry.getController('InviteViewController');

registerEntrance(ClientButtonType.INVITE, {
  redDot: RedDotType.Invite,
  canShow: () => invitations()?.canShow() ?? false,
  onClick: () => invitations()?.showView(),
});

RedDotManager.setCondition(RedDotType.Invite, () => {
  // Open club tasks alone are enough for the red dot, even if `redDotVisible` is false.
  const hasTasks = Entry.getController('CircleTaskController')?.getHasUnFinishTask() ?? false;
  return hasTasks || (invitations()?.redDotVisible() ?? false);
});

// Makes the next opening count as the first of the day.
newDay.attach('InviteViewController', () => invitations()?.clearFirstClick());
