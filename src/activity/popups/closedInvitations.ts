import { TickManager } from '#framework/time/TickManager';
import type { BaseViewController } from '#framework/views/BaseViewController';

const closedAt = new WeakMap<BaseViewController, number>();

/** Records that an invitation has closed, whether the player has accepted it or not. */
export function noteClosed(invitation: BaseViewController): void {
  closedAt.set(invitation, TickManager.timestamp);
}

/** True if the invitation has closed today. A restart of the game resets this. */
export function wasClosed(invitation: BaseViewController): boolean {
  const moment = closedAt.get(invitation);
  return moment !== undefined && TickManager.isTimeToday(moment);
}
