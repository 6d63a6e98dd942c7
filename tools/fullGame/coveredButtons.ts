import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { buttonOf } from './InventoryCheck';

/** True if the node blocks touches or fills the screen. Buttons below such a node are covered on purpose. */
function blocksOrFillsScreen(node: Node): boolean {
  const { width, height } = node.worldBounds;
  const screen = engine.screen.visibleSize;
  return node.getComponent(BlockInput) !== undefined || (width >= screen.width && height >= screen.height);
}

/**
 * True if the node is in a list that can be scrolled, and `above` is outside of this list. The player can then uncover
 * the node by scrolling.
 */
function canBeScrolledFree(node: Node, above: Node): boolean {
  const list = node.getComponentInParents(ScrollView);
  return list !== undefined && !list.node.isAncestorOf(above) && Math.max(list.maxOffset.x, list.maxOffset.y) > 0;
}

/** Returns a line for each button that another node covers although the player should be able to tap it. */
export function findCoveredButtons(): string[] {
  const found: string[] = [];
  engine.root.walk((node) => {
    if (!node.activeInHierarchy) return false;
    const { center } = node.worldBounds;
    if (
      !node.getComponent(Button)?.interactable ||
      blocksOrFillsScreen(node) ||
      !engine.root.containsWorldPoint(center)
    )
      return true;
    const meant = engine.touches.targetNodeAt(center);
    if (!meant || buttonOf(meant) === node || node.isAncestorOf(meant)) return true;
    const pile = engine.touches.nodesAt(center);
    const isHidden = !pile.includes(node) || pile.slice(0, pile.indexOf(node)).some(blocksOrFillsScreen);
    if (!isHidden && !canBeScrolledFree(node, meant)) found.push(`${meant.path} covers ${node.path}`);
    return true;
  });
  return found;
}
