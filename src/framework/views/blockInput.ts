import { inspection } from '#engine/inspection';
import { Entry } from '../Entry';
import { ViewLayer } from '../FrameworkDefine';
import { MaskManager } from './MaskManager';

/** Handles of the masks that block touches now. */
const masks = new Set<number>();
const unblockCallbacks: (() => void)[] = [];
// The game is not busy if a window is above the mask. Then it is waiting for the player.
inspection.busyWhile(() => [...masks].some((mask) => Entry.getManager(MaskManager)?.isOnTop(mask)));

/**
 * Blocks all touches until `run` has ended or failed.
 * Anything that the player should touch during this time must be in the layer `Top` or a higher one.
 * Current touches are cancelled. Set `keepsTouches` if the animation was started by such a touch and needs it.
 */
export async function blockInput<T>(run: () => Promise<T>, keepsTouches = false): Promise<T> {
  const manager = Entry.getManager(MaskManager);
  const mask = manager?.showMaskInLayer({ viewLayer: ViewLayer.Top, maskOpacity: 0, keepsTouches }) ?? 0;
  masks.add(mask);
  try {
    return await run();
  } finally {
    masks.delete(mask);
    manager?.hideMask(mask);
    if (!masks.size) for (const then of unblockCallbacks.splice(0)) then();
  }
}

/** Calls `then` at once, or when touches are no longer blocked. */
export function whenInputIsUnblocked(then: () => void): void {
  if (masks.size) unblockCallbacks.push(then);
  else then();
}
