import { ItemHelper } from '#board/items/ItemHelper';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { BornResult } from '#board/rules/BornResult';

/**
 * Returns the energy that a production on the main board costs, even while the player has unlimited energy. 0 if the
 * producer gave nothing or needs no energy. Use this for events that reward spent energy.
 */
export function energySpentOn({ producerId, bornItem, updateGrid }: BornResult): number {
  const gaveSomething = bornItem?.itemConfig !== undefined || updateGrid === true;
  const costsEnergy =
    ItemHelper.isMainBoardItem(producerId) && (ItemHelper.itemConfigForId(producerId)?.energyUse ?? 0) > 0;
  return gaveSomething && costsEnergy ? BoardFuncHelper.getEnergyCostFor(producerId) : 0;
}
