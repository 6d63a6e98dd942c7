import { Label } from '#engine/components/Label';
import type { Node } from '#engine/Node';

/** Writes on the label of a node. */
export function setLabelText(node: Node | undefined, words: string | number): void {
  const label = node?.getComponent(Label);
  if (label) label.text = String(words);
}

/** Without words the node makes room for others. */
export function setLabelTextOrHide(node: Node | undefined, words: string): void {
  setLabelText(node, words);
  if (node) node.active = words !== '';
}
