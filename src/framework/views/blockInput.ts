import { inspection } from '#engine/inspection';
import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { MaskManager } from './MaskManager';

/** Handles of the masks of all running `blockInput` calls. */
const masks = new Set<number>();
const unblockCallbacks: (() => void)[] = [];

/**
 * True while `blockInput` runs, except while a window of the same layer is above the mask. The game then waits for the
 * player.
 */
export const isInputBlocked = (): boolean => [...masks].some((mask) => Entry.getManager(MaskManager)?.isOnTop(mask));

inspection.busyWhile(isInputBlocked);

/**
 * Blocks touches until `run` has ended or failed. A window that opens meanwhile in the layer `Top` or a higher one can
 * still be touched.
 * Cancels the current touches, unless `keepsTouches` is true.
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
