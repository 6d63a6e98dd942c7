/*
 * Keeps its count in the inherited `customValue`, which `BaseItem` already saves and reads. The
 * target, the type and the replacement come from the progress row whose `emptyItem` is this item's
 * id.
 */
import { ProgressItemModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { BaseItem } from './BaseItem';
import { CollectItemType } from './ItemDefine';

/**
 * An item that collects something, such as a lantern for fireflies. When it has collected `targetValue` of them, the
 * item `changeItemId` replaces it.
 */
@registerClass('CollectItem')
export class CollectItem extends BaseItem {
  private row: ProgressItemModel | undefined;

  get type(): CollectItemType {
    return this.progressRow?.activityType ?? CollectItemType.NONE;
  }

  get targetValue(): number {
    return this.progressRow?.fullPoint ?? 0;
  }

  get changeItemId(): string {
    return this.progressRow?.fullItem ?? '';
  }

  get curValue(): number {
    return this.customValue;
  }

  get progress(): number {
    return this.customValue / this.targetValue;
  }

  get hadAchieved(): boolean {
    return this.curValue >= this.targetValue;
  }

  get isFirefly(): boolean {
    return this.type === CollectItemType.FIREFLY;
  }

  /**
   * The count stays between 0 and the target: with a target of 10, 8 plus 5 gives 10. Once the
   * target is reached, negative values are ignored too. Without a progress row the target is 0, so
   * nothing is added.
   */
  addValue(value = 0): void {
    if (this.hadAchieved) return;
    this.customValue = Math.min(Math.max(this.customValue + value, 0), this.targetValue);
  }

  private get progressRow(): ProgressItemModel | undefined {
    this.row ??= ProgressItemModel.modelsArray.find((row) => row.emptyItem === this.itemId);
    return this.row;
  }
}
