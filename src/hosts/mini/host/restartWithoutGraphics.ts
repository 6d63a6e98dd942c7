import { PlatformManager } from '#platform/PlatformManager';
import type { MiniHost } from './MiniHost';

/** Time after a return in which the phone can give the graphics back. */
const RESTORE_TIMEOUT_MS = 2000;

/**
 * Restarts the game if the phone has taken the graphics away while the game was hidden. There is no event for that.
 * Closes the game if the runtime cannot restart it.
 */
export function restartWithoutGraphics({ events, clock, renderer }: MiniHost): void {
  let cancelCheck = (): void => {};
  events.on('hide', () => cancelCheck());
  events.on('show', () => {
    cancelCheck();
    cancelCheck = clock.after(RESTORE_TIMEOUT_MS, () => {
      if (renderer.pixi.gl.isContextLost()) PlatformManager.instance.platform?.restartGame();
    });
  });
}
