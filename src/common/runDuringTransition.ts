import { waitAtMost } from '#framework/async/waitAtMost';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import type { BaseViewController } from '#framework/views/BaseViewController';
import type { EnActivityType } from '#schema/pb';

/** The transition uncovers the screen after this time, even if `change` is still running. */
const CHANGE_TIMEOUT_SECONDS = 10;

/**
 * Covers the screen with a transition while `change` runs, and uncovers it even if `change` fails.
 * `event`: an event that may have its own transition.
 */
export async function runDuringTransition(change: () => Promise<unknown>, event?: EnActivityType): Promise<void> {
  const curtain = Entry.getController('AnimationViewController');
  if (curtain) await new Promise<void>((down) => curtain.playCloseCurtainAnimation(down, 0, event));
  try {
    await waitAtMost(CHANGE_TIMEOUT_SECONDS, 'The change of the scene during the transition', change());
  } catch (error) {
    Logger.error('The scene could not be changed during the transition.', error);
  }
  if (curtain) await new Promise<void>((up) => curtain.playOpenCurtainAnimation(up, 0, event));
}

/** Hides a view during a transition by calling `hide`. Does not call `hide` if the view has closed in the meantime. */
export const hideDuringTransition = (
  controller: BaseViewController,
  hide: (hidden: () => void) => void,
  event?: EnActivityType,
): Promise<void> =>
  runDuringTransition(async () => {
    if (controller.getView()?.isActive()) await new Promise<void>(hide);
  }, event);
