import { Opacity, opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { ChildView } from '#framework/views/ChildView';

/** One piece of a group or a card: its paper, its picture, its name. All pieces of a kind lie in one layer of a list. */
export abstract class LayerView<Item, Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  protected item: Item | undefined;

  /** Without an item its place stays empty. */
  setData(item: Item | undefined): void {
    this.item = item;
    if (item === undefined) this.hide();
    else {
      this.show();
      this.updateView();
    }
  }

  abstract updateView(): void;

  /** Its row has left the screen, or has just come to a new place. */
  onClear(): void {}

  isForSameAs(other: LayerView<Item>): boolean {
    return this.item === other.item;
  }

  protected get opacity(): Opacity {
    return opacityOf(this.boundNode);
  }
}

/** Ends what moves a node and its opacity. */
export function stopMoving(...nodes: readonly (Node | undefined)[]): void {
  for (const node of nodes) {
    if (!node) continue;
    engine.tweens.stopAllByTarget(node);
    const opacity = node.getComponent(Opacity);
    if (opacity) engine.tweens.stopAllByTarget(opacity);
  }
}
