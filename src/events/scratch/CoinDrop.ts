import { ExtraBornType } from '#board/items/ItemDefine';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { packNumber } from '#config/packNumber';

const COIN = '10265';
const MANY_COINS = '10266';

/**
 * Decides when a producer also drops a coin, depending on the spent energy. Sometimes it drops several coins. The
 * counted energy is not saved.
 */
export class CoinDrop {
  private spentEnergy = 0;
  private energyUntilCoin = drawEnergyUntilCoin();

  /**
   * Called when a producer drops an item. Returns the coin that it drops in addition, or undefined if there is none.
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
