import { inspection } from '#engine/inspection';
import { Entry } from '../Entry';
import { ViewLayer } from '../FrameworkDefine';
import { MaskManager } from './MaskManager';

/** The masks that keep fingers off now. */
const masks = new Set<number>();
const afterwards: (() => void)[] = [];
// A window over the mask waits for the player.
inspection.busyWhile(() => [...masks].some((mask) => Entry.getManager(MaskManager)?.isOnTop(mask)));

/**
 * No touch reaches the screen while `run` goes on; however it ends, the screen is free again. Whatever the player shall
 * tap meanwhile must open in the layer Top. What fingers hold is let go, unless `letsHeld`: that is for what the player's
 * own finger has set off.
 */
export async function blockInput<T>(run: () => Promise<T>, letsHeld = false): Promise<T> {
  const manager = Entry.getManager(MaskManager);
  const mask = manager?.showMaskInLayer({ viewLayer: ViewLayer.Top, maskOpacity: 0, letsHeld }) ?? 0;
  masks.add(mask);
  try {
    return await run();
  } finally {
    masks.delete(mask);
    manager?.hideMask(mask);
    if (!masks.size) for (const then of afterwards.splice(0)) then();
  }
}

/** At once, or when fingers are allowed again: whatever plays meanwhile must come to its end. */
export function whenInputIsUnblocked(then: () => void): void {
  if (masks.size) afterwards.push(then);
  else then();
}
