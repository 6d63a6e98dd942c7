import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { buttonOf } from './InventoryCheck';

/** It keeps fingers off, or fills the screen: what lies beneath is not played meanwhile. */
function blocksOrFillsScreen(node: Node): boolean {
  const { width, height } = node.worldBounds;
  const screen = engine.screen.visibleSize;
  return node.getComponent(BlockInput) !== undefined || (width >= screen.width && height >= screen.height);
}

/** It lies in a list that moves, and the other one does not go with it. */
function canBeScrolledFree(node: Node, above: Node): boolean {
  const list = node.getComponentInParents(ScrollView);
  return list !== undefined && !list.node.isAncestorOf(above) && Math.max(list.maxOffset.x, list.maxOffset.y) > 0;
}

/** Buttons that can be seen, but where a finger on their middle means something else. */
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
    const meant = engine.touches.meantAt(center);
    if (!meant || buttonOf(meant) === node || node.isAncestorOf(meant)) return true;
    const pile = engine.touches.under(center);
    const isHidden = !pile.includes(node) || pile.slice(0, pile.indexOf(node)).some(blocksOrFillsScreen);
    if (!isHidden && !canBeScrolledFree(node, meant)) found.push(`${meant.path} lies over ${node.path}`);
    return true;
  });
  return found;
}
