import type { ScreenInfo } from '#engine/Host';
import type { Machine } from './Machine';

type Calls = Pick<Machine, 'getSystemInfoSync' | 'getMenuButtonBoundingClientRect' | 'getMenuButtonLayout'>;

/**
 * Measures the screen and its safe area. The safe area begins below the runtime's own menu button, which would cover the
 * buttons of the game.
 */
export function measureScreen(machine: Calls): ScreenInfo {
  const { windowWidth: width, windowHeight: height, pixelRatio = 1, safeArea } = machine.getSystemInfoSync();
  const { left = 0, top = 0, right = width, bottom = height } = safeArea ?? {};
  const menuButton = machine.getMenuButtonBoundingClientRect?.() ?? machine.getMenuButtonLayout?.();
  return {
    window: { width, height },
    pixelRatio,
    insets: {
      top: Math.max(top, menuButton?.bottom ?? 0),
      left,
      right: Math.max(0, width - right),
      bottom: Math.max(0, height - bottom),
    },
  };
}
