import { ExtraBornType } from '#board/items/ItemDefine';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { packNumber } from '#config/packNumber';

const COIN = '10265';
const MANY_COINS = '10266';

/**
 * Decides when a producer also drops a coin: each time the player has spent a random amount of energy. Sometimes the
 * producer drops an item with several coins instead. The spent energy is not saved.
 */
export class CoinDrop {
  private spentEnergy = 0;
  private energyUntilCoin = drawEnergyUntilCoin();

  /**
   * Called when a producer that uses energy drops an item. Returns the coins that it drops in addition, or undefined if
   * there are none.
   */
  count(): ExtraBornInfo | undefined {
    if (this.spentEnergy < this.energyUntilCoin) {
      this.spentEnergy += BoardFuncHelper.energyCostFactor();
      return undefined;
    }
    this.spentEnergy -= this.energyUntilCoin;
    this.energyUntilCoin = drawEnergyUntilCoin();
    const isHeap = Math.random() * 100 < packNumber('scratchHeapChance');
    return isHeap
      ? { itemIds: [MANY_COINS], type: ExtraBornType.BLAST }
      : { itemIds: [COIN], type: ExtraBornType.NICE };
  }
}

function drawEnergyUntilCoin(): number {
  const variation = packNumber('scratchEnergySpread');
  return packNumber('scratchEnergy') + Math.floor(Math.random() * 2 * variation) - variation;
}
