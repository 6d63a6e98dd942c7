import { ExtraBornType } from '#board/items/ItemDefine';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import type { ExtraBornInfo } from '#board/rules/BoardExtraBornController';
import { packNumber } from '#config/packNumber';

const COIN = '10265';
const MANY_COINS = '10266';

/** Every so many productions a coin falls beside the producer, now and then a heap of them. The count begins anew at each start. */
export class CoinDrop {
  private produced = 0;
  private wanted = drawWanted();

  /** Counts a production; what falls with it. */
  count(): ExtraBornInfo | undefined {
    if (this.produced < this.wanted) {
      this.produced += BoardFuncHelper.energyCostFactor();
      return undefined;
    }
    this.produced -= this.wanted;
    this.wanted = drawWanted();
    const isHeap = Math.random() * 100 < packNumber('scratchHeapChance');
    return isHeap
      ? { itemIds: [MANY_COINS], type: ExtraBornType.BLAST }
      : { itemIds: [COIN], type: ExtraBornType.NICE };
  }
}

function drawWanted(): number {
  const spread = packNumber('scratchEnergySpread');
  return packNumber('scratchEnergy') + Math.floor(Math.random() * 2 * spread) - spread;
}
