import { engine } from '../Engine';
import type { Point } from '../math';
import { ScrollView } from './ScrollView';

/** A mouse wheel turns at that place: the innermost list there that has more to show moves by so much. */
export function scrollListAt(location: Point, by: Point): void {
  for (let node = engine.touches.top(location); node; node = node.parent) {
    if (node.getComponents(ScrollView).some((list) => list.enabled && list.scrollByWheel(by))) return;
  }
}
