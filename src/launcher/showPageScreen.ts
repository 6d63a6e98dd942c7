import { engine } from '#engine/Engine';
import { ports } from '#framework/host/ports';
import { device } from '#platform/page';

/**
 * Lets the web page show the loading screen, and stops drawing the game.
 * Returns false if no page shows a loading screen.
 */
export function showPageScreen(): boolean {
  const { renderer } = engine.host;
  if (!renderer || !device.page?.showProgress || ports.runtime.isNative) return false;
  renderer.covered = true;
  return true;
}
