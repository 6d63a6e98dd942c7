import { Opacity, opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { ChildView } from '#framework/views/ChildView';

/**
 * Base class for one part of a card, group or season, such as its background, picture or name. `LayeredList` draws each
 * kind of part in its own layer.
 */
export abstract class LayerView<Item, Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  protected item: Item | undefined;

  /** Shows a card, group or season. If `item` is undefined, hides this part. */
  setData(item: Item | undefined): void {
    this.item = item;
    if (item === undefined) this.hide();
    else {
      this.show();
      this.updateView();
    }
  }

  abstract updateView(): void;

  /** Override this to stop animations and release pictures when the row of this part leaves the list. */
  onClear(): void {}

  isForSameAs(other: LayerView<Item>): boolean {
    return this.item === other.item;
  }

  protected get opacity(): Opacity {
    return opacityOf(this.boundNode);
  }
}

/** Stops all animations of the nodes and of their opacity. */
export function stopMoving(...nodes: readonly (Node | undefined)[]): void {
  for (const node of nodes) {
    if (!node) continue;
    engine.tweens.stopAllByTarget(node);
    const opacity = node.getComponent(Opacity);
    if (opacity) engine.tweens.stopAllByTarget(opacity);
  }
}
