import type { ScrollView } from '#engine/components/ScrollView';
import type { Node } from '#engine/Node';

const drawn = new WeakMap<Node, { readonly y: number; readonly height: number }>();

/** Where a node stood when its prefab was drawn. */
function drawnPlace(node: Node): { readonly y: number; readonly height: number } {
  const known = drawn.get(node);
  if (known) return known;
  const { y, height } = node;
  drawn.set(node, { y, height });
  return { y, height };
}

/**
 * Makes the panel of a pop-up so much lower than it was drawn. All that lies on it keeps its distance from the upper
 * edge; the nodes named in `foot` keep theirs from the lower one.
 */
export function lowerDialog(dialog: Node, lower: number, foot: readonly string[] = []): void {
  for (const node of dialog.children) {
    const { y, height } = drawnPlace(node);
    if (node.name === 'panel') node.height = height - lower;
    else node.y = foot.includes(node.name) ? y + lower / 2 : y - lower / 2;
  }
}

/** Cuts the list on a panel to `height`; its upper edge and what it shows stay. Call it after `lowerDialog`. */
export function setListHeight(list: ScrollView, height: number): void {
  const { node, view, offset } = list;
  const cut = drawnPlace(node).height - height;
  if (view) view.height = drawnPlace(view).height - cut;
  node.height = height;
  node.y += cut / 2;
  void list.scrollTo(offset);
}
