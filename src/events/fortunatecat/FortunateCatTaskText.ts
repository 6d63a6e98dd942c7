/*
 * Writes the cat's remaining time on an order cell. The text is set once when the view is created
 * and has no timer of its own, so it only counts down if `updateTime` is called repeatedly.
 */
import type { Prefab } from '#engine/assets/assets';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { ChildView } from '#framework/views/ChildView';
import type { CatTime } from '#tasks/cells/fortunateCat';
import { loadOrderPart } from './loadOrderPart';

/** Shows how long the cat stays. */
@registerClass('FortunateCatTaskText')
export class FortunateCatTaskText extends ChildView implements CatTime {
  static loadPrefab(): Promise<Prefab | undefined> {
    return loadOrderPart('task_fortunate_cat_text');
  }

  override onInit(): void {
    this.updateTime();
  }

  updateTime(): void {
    const end = Entry.getController('FortunateCatController')?.activityData?.end ?? 0;
    // An end in the past, or missing data, gives 0 instead of a negative time.
    this.setText('left_time', TickManager.formatTimeToMinAndSec(Math.max(0, end - TickManager.timestamp)));
  }
}
