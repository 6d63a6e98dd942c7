/*
 * Shows and starts the effect for a completed order. The node is activated before its animation
 * `an` starts. The end of the animation is not awaited, and nothing here hides the node again.
 */
import type { Prefab } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import type { CatSpine } from '#tasks/cells/fortunateCat';
import { loadOrderPart } from './loadOrderPart';

/** Light and coins around the cat when its order is completed. */
@registerClass('FortunateCatTaskSpine')
export class FortunateCatTaskSpine extends ChildView implements CatSpine {
  static loadPrefab(): Promise<Prefab | undefined> {
    return loadOrderPart('task_fortunate_cat_spine');
  }

  playCatSpine(): void {
    this.setNodeActive('cat_spine', true);
    void this.getComponentWithName('cat_spine', Skeleton)?.play('an');
  }
}
