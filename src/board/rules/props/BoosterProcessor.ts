/*
 * Decides which producers a booster accepts and how much it supplies. `canInteractWith` does the
 * checking, while `use` neither repeats those checks nor changes the target: it hands the amount
 * from the prop's row to the caller.
 */
import { registerClass } from '#framework/classes/registry';
import type { BaseItem } from '../../items/BaseItem';
import { BoxProduceItem } from '../../items/BoxProduceItem';
import { ItemType } from '../../items/ItemDefine';
import { ProduceItem } from '../../items/ProduceItem';
import type { PropItem } from '../../items/PropItem';
import { PropUseResult } from '../PropUseResult';
import { BasePropProcessor } from './BasePropProcessor';

const TARGET_TYPES: ReadonlySet<number> = new Set([
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.BoxProduce,
]);

/** Shortens the refill of an empty producer, or the unlocking of a box. */
@registerClass('BoosterProcessor')
export class BoosterProcessor extends BasePropProcessor {
  canInteractWith(_prop: PropItem, target: BaseItem): boolean {
    if (!(target instanceof ProduceItem) || target.isFrozen || !TARGET_TYPES.has(target.itemConfig?.isCreator ?? -1)) {
      return false;
    }
    // A box counts only while its unlocking runs, so one that is still locked or already open is
    // refused. Other producers must be unable to produce at the moment.
    return target instanceof BoxProduceItem ? target.isUnlocking : !target.canProduce;
  }

  use(prop: PropItem, target: BaseItem | undefined): PropUseResult {
    return target ? PropUseResult.success.setSupply(prop.itemConfig?.useResnum ?? 0) : PropUseResult.failure;
  }
}
