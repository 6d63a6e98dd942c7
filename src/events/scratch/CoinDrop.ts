import { ExtraBornType } from '#board/items/ItemDefine';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { packNumber } from '#config/packNumber';

const COIN = '10265';
const MANY_COINS = '10266';

/** Every so many productions a coin falls beside the producer, now and then a heap of them. The count begins anew at each start. */
export class CoinDrop {
  private spentEnergy = 0;
  private energyUntilCoin = drawEnergyUntilCoin();

  /** Counts a production; what falls with it. */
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
