import { TickManager } from '#framework/TickManager';
import type { BaseViewController } from '#framework/views/BaseViewController';

const closedAt = new WeakMap<BaseViewController, number>();

/** Records that the player has closed an invitation, whether they have accepted it or not. */
export function noteClosed(invitation: BaseViewController): void {
  closedAt.set(invitation, TickManager.timestamp);
}

/** True if the player has closed the invitation today, since the last start of the game. */
export function wasClosed(invitation: BaseViewController): boolean {
  const moment = closedAt.get(invitation);
  return moment !== undefined && TickManager.isTimeToday(moment);
}
