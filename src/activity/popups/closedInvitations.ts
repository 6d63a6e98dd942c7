import { TickManager } from '#framework/TickManager';
import type { BaseViewController } from '#framework/views/BaseViewController';

const closedAt = new WeakMap<BaseViewController, number>();

/** The player has read an invitation, whether he accepts or not. */
export function noteClosed(invitation: BaseViewController): void {
  closedAt.set(invitation, TickManager.timestamp);
}

/** It comes back by itself in the next visit; who never leaves the game finds it again on the next day. */
export function wasClosed(invitation: BaseViewController): boolean {
  const moment = closedAt.get(invitation);
  return moment !== undefined && TickManager.isTimeToday(moment);
}
