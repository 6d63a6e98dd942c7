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

const IN_ROW = 3;

/** The place of a gift among so many, in cells from their middle: also a row that is not full stands there. */
export function fromMiddle(i: number, count: number): Point {
  const row = Math.floor(i / IN_ROW);
  const inRow = Math.min(IN_ROW, count - row * IN_ROW);
  return { x: (i % IN_ROW) - (inRow - 1) / 2, y: (Math.ceil(count / IN_ROW) - 1) / 2 - row };
}
