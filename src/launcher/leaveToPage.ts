import { engine } from '#engine/Engine';
import { ports } from '#framework/ports';
import { device } from '#platform/page';

/**
 * A web page shows the loading screen before the game can. While it shows all that there is to see, nothing is drawn: on
 * a phone the first frames take as long as a quarter of the loading. False where no page has such a screen.
 */
export function leaveToPage(): boolean {
  const { renderer } = engine.host;
  if (!renderer || !device.page?.showProgress || ports.runtime.isNative) return false;
  renderer.covered = true;
  return true;
}
