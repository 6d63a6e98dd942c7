import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { MiniGame, ScreenRect } from './MiniGame';

/** Returns the rectangle of a node in the runtime's window, in logical pixels from the top left. */
export function screenRect(runtime: MiniGame, node: Node): ScreenRect {
  const { width, height } = engine.screen.visibleSize;
  const { windowWidth = width, windowHeight = height } = runtime.getSystemInfoSync?.() ?? {};
  const bounds = node.worldBounds;
  const [across, down] = [windowWidth / width, windowHeight / height];
  return {
    left: bounds.x * across,
    top: (height - bounds.y - bounds.height) * down,
    width: bounds.width * across,
    height: bounds.height * down,
  };
}
