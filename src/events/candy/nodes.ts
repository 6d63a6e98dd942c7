import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { NodeHolder } from '#framework/views/NodeHolder';
import { setLabelText } from '#framework/views/setLabelText';

/* The town's houses, stops and rows have things of the same names: each looks up its own. */

export const nodeIn = (node: Node | undefined, name: string): Node | undefined =>
  node?.getComponent(NodeHolder)?.getNodeWithName(name);

export function writeIn(node: Node | undefined, name: string, text: string | number): void {
  setLabelText(nodeIn(node, name), text);
}

const GIFTS_PER_ROW = 3;

/** The place of a gift among so many, in cells from their middle: also a row that is not full stands there. */
export function offsetFromCenter(i: number, count: number): Point {
  const row = Math.floor(i / GIFTS_PER_ROW);
  const inRow = Math.min(GIFTS_PER_ROW, count - row * GIFTS_PER_ROW);
  return { x: (i % GIFTS_PER_ROW) - (inRow - 1) / 2, y: (Math.ceil(count / GIFTS_PER_ROW) - 1) / 2 - row };
}
