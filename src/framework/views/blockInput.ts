import { inspection } from '#engine/inspection';
import { Entry } from '../Entry';
import { ViewLayer } from '../FrameworkDefine';
import { MaskManager } from './MaskManager';

/** The masks that keep fingers off now. */
const masks = new Set<number>();
// A window over the mask waits for the player.
inspection.busyWhile(() => [...masks].some((mask) => Entry.getManager(MaskManager)?.isOnTop(mask)));

/**
 * No touch reaches the screen while `run` goes on; however it ends, the screen is free again. Whatever the player shall
 * tap meanwhile must open in the layer Top.
 */
export async function blockInput<T>(run: () => Promise<T>): Promise<T> {
  const manager = Entry.getManager(MaskManager);
  const mask = manager?.showMaskInLayer({ viewLayer: ViewLayer.Top, maskOpacity: 0 }) ?? 0;
  masks.add(mask);
  try {
    return await run();
  } finally {
    masks.delete(mask);
    manager?.hideMask(mask);
  }
}
