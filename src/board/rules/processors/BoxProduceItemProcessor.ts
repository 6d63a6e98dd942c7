/*
 * Puts the state of the lock in front of the inherited production, and stops merges of boxes that
 * were already used. The check before a birth returns a failure to stop the tap, or undefined to
 * let the inherited rules go on.
 */
import { registerClass } from '#framework/classes/registry';
import type { BaseItem } from '../../items/BaseItem';
import { BoxProduceItem } from '../../items/BoxProduceItem';
import { BornActionResult, BoxItemState } from '../../items/ItemDefine';
import type { ProduceItem } from '../../items/ProduceItem';
import { BornResult } from '../BornResult';
import { DisappearProduceItemProcessor } from './DisappearProduceItemProcessor';

/** A box gives items after it was unlocked. It can't merge any more after it has given an item. */
@registerClass('BoxProduceItemProcessor')
export class BoxProduceItemProcessor extends DisappearProduceItemProcessor {
  override beforeBorn(box: ProduceItem): BornResult | undefined {
    if (!(box instanceof BoxProduceItem)) return undefined;
    // Tested first, so a box whose unlocking is in progress doesn't get a second request to
    // unlock.
    if (box.isUnlocking) {
      return BornResult.failure(BornActionResult.BoxIsUnlocking).setDescription("Box item doesn't unlocked.");
    }
    if (box.unlockState === BoxItemState.Unlock && box.canProduce) return undefined;
    return BornResult.failure().setUnlockBox(true).setDescription("Box item doesn't is unlocking.");
  }

  override onCustomMergeCondition(target: BaseItem, dragged: BaseItem): boolean {
    return !this.isProduceBoxProduced(target) && !this.isProduceBoxProduced(dragged);
  }

  isProduceBoxProduced(box: BaseItem): boolean {
    if (!(box instanceof BoxProduceItem)) return false;
    // A full stock means that nothing was taken yet, so an unlocked box with a full stock can
    // still merge.
    return box.hasRecovered && box.unlockState === BoxItemState.Unlock && !box.isStoreReachMax;
  }
}
