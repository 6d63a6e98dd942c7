import { engine } from '../Engine';
import type { Point } from '../math';
import { ScrollView } from './ScrollView';

/** Scrolls a list after a turn of the mouse wheel. Chooses the innermost list at `location` that can scroll. */
export function scrollListAt(location: Point, by: Point): void {
  for (let node = engine.touches.topNodeAt(location); node; node = node.parent) {
    if (node.getComponents(ScrollView).some((list) => list.enabled && list.scrollByWheel(by))) return;
  }
}
