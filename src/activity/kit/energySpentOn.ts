import { ItemHelper } from '#board/items/ItemHelper';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { BornResult } from '#board/rules/BornResult';

/**
 * What a production counts for events that reward energy spent on the main board: 1, doubled 2, and 0 when it gave
 * nothing or cost none.
 */
export function energySpentOn({ producerId, bornItem, updateGrid }: BornResult): number {
  const gaveSomething = bornItem?.itemConfig !== undefined || updateGrid === true;
  const costsEnergy =
    ItemHelper.isMainBoardItem(producerId) && (ItemHelper.itemConfigForId(producerId)?.energyUse ?? 0) > 0;
  return gaveSomething && costsEnergy ? BoardFuncHelper.getEnergyCostFor(producerId) : 0;
}
