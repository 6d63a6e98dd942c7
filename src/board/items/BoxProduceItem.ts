/*
 * Ties the lock of a box to the countdown it inherits as a producer: starting the countdown sets
 * `Unlocking`, and stopping it sets `Unlock`. The lock state is saved beside the other producer
 * fields, and a record without one reads as `LockUp`.
 */
import { registerClass } from '#framework/classes/registry';
import type * as pb from '#schema/pb';
import { DisappearProduceItem } from './DisappearProduceItem';
import { BoxItemState } from './ItemDefine';

/** A box that the player must unlock, which takes some time. Then it gives its items. */
@registerClass('BoxProduceItem')
export class BoxProduceItem extends DisappearProduceItem {
  override autoRecover = false;
  unlockState = BoxItemState.LockUp;

  get isUnlocking(): boolean {
    return this.unlockState === BoxItemState.Unlocking;
  }

  unlock(): void {
    this.operator.unlock();
  }

  override startCoolDown(): void {
    this.unlockState = BoxItemState.Unlocking;
    super.startCoolDown();
  }

  /**
   * The remaining time is not checked, so a countdown that is stopped early also leaves the box
   * unlocked.
   */
  override stopCoolDown(): void {
    this.unlockState = BoxItemState.Unlock;
    super.stopCoolDown();
  }

  override serialization(): pb.BoardItem | undefined {
    const record = super.serialization();
    if (record) record.unlockState = this.unlockState;
    return record;
  }

  protected override read(record: pb.BoardItem): void {
    super.read(record);
    this.unlockState = record.unlockState ?? BoxItemState.LockUp;
  }
}
