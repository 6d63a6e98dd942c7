import { Entry } from '../Entry';
import { ViewLayer } from '../FrameworkDefine';
import { MaskManager } from './MaskManager';

/**
 * No touch reaches the screen while `run` goes on; however it ends, the screen is free again. Whatever the player shall
 * tap meanwhile must open in the layer Top.
 */
export async function blockInput<T>(run: () => Promise<T>): Promise<T> {
  const masks = Entry.getManager(MaskManager);
  const mask = masks?.showMaskInLayer({ viewLayer: ViewLayer.Top, maskOpacity: 0 });
  try {
    return await run();
  } finally {
    masks?.hideMask(mask);
  }
}
