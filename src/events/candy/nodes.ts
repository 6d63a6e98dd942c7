import type { Node } from '#engine/Node';
import { NodeHolder } from '#framework/views/NodeHolder';
import { write } from '#framework/views/write';

/* The town's houses, stops and rows have things of the same names: each looks up its own. */

export const nodeIn = (node: Node | undefined, name: string): Node | undefined =>
  node?.getComponent(NodeHolder)?.getNodeWithName(name);

export function writeIn(node: Node | undefined, name: string, text: string | number): void {
  write(nodeIn(node, name), text);
}
