import { Label } from '#engine/components/Label';
import type { Node } from '#engine/Node';

export function setLabelText(node: Node | undefined, words: string | number): void {
  const label = node?.getComponent(Label);
  if (label) label.text = String(words);
}

/** Changes the text of a node's label. Hides the node if the text is empty. */
export function setLabelTextOrHide(node: Node | undefined, words: string): void {
  setLabelText(node, words);
  if (node) node.active = words !== '';
}
