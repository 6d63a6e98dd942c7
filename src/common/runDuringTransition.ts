import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { waitAtMost } from '#framework/waitAtMost';
import type { EnActivityType } from '#schema/pb';

/** Seconds; whatever takes longer comes in sight of the player. */
const PATIENCE = 10;

/**
 * Changes the scene while the curtain is down. It rises again whatever becomes of the change; without a curtain the
 * change just happens. Some events have a curtain of their own.
 */
export async function runDuringTransition(change: () => Promise<unknown>, event?: EnActivityType): Promise<void> {
  const curtain = Entry.getController('AnimationViewController');
  if (curtain) await new Promise<void>((down) => curtain.playCloseCurtainAnimation(down, 0, event));
  try {
    await waitAtMost(PATIENCE, 'What comes behind the curtain', change());
  } catch (error) {
    Logger.error('The scene could not be changed behind the curtain.', error);
  }
  if (curtain) await new Promise<void>((up) => curtain.playOpenCurtainAnimation(up, 0, event));
}

/** Takes a view away behind the curtain; `hide` is its own way of closing. It may have gone by itself meanwhile. */
export const hideDuringTransition = (
  controller: BaseViewController,
  hide: (hidden: () => void) => void,
  event?: EnActivityType,
): Promise<void> =>
  runDuringTransition(async () => {
    if (controller.getView()?.isActive()) await new Promise<void>(hide);
  }, event);
