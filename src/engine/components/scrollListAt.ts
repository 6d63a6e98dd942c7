import { engine } from '../Engine';
import type { Point } from '../math';
import { ScrollView } from './ScrollView';

/** Handles a mouse wheel at this point. Scrolls the innermost list that is not completely visible. */
export function scrollListAt(location: Point, by: Point): void {
  for (let node = engine.touches.topNodeAt(location); node; node = node.parent) {
    if (node.getComponents(ScrollView).some((list) => list.enabled && list.scrollByWheel(by))) return;
  }
}
