import type { ScrollView } from '#engine/components/ScrollView';
import type { Node } from '#engine/Node';

const originalSizes = new WeakMap<Node, { readonly y: number; readonly height: number }>();

/** Returns the `y` and the height that the node had at the first call. */
function getOriginalSize(node: Node): { readonly y: number; readonly height: number } {
  const known = originalSizes.get(node);
  if (known) return known;
  const { y, height } = node;
  originalSizes.set(node, { y, height });
  return { y, height };
}

/**
 * Reduces the height of a window's panel by `reduction` pixels, compared to the original height. A negative number
 * increases the height.
 * The nodes in `footNames` keep their distance from the lower edge, all others from the upper edge.
 */
export function lowerDialog(dialog: Node, reduction: number, footNames: readonly string[] = []): void {
  dialog.height = getOriginalSize(dialog).height - reduction;
  for (const node of dialog.children) {
    const { y, height } = getOriginalSize(node);
    if (node.name === 'panel') node.height = height - reduction;
    else node.y = footNames.includes(node.name) ? y + reduction / 2 : y - reduction / 2;
  }
}

/**
 * Changes the height of a list. Its upper edge stays in place.
 * Each call moves the list's `y`, so reset `y` before the next call. `lowerDialog` does this for direct children of the
 * window.
 */
export function setListHeight(list: ScrollView, height: number): void {
  const { node, view, offset } = list;
  const reduction = getOriginalSize(node).height - height;
  if (view) view.height = getOriginalSize(view).height - reduction;
  node.height = height;
  node.y += reduction / 2;
  void list.scrollTo(offset);
}
