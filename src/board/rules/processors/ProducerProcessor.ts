import { Entry } from '#framework/Entry';
import type { BaseItem } from '../../items/BaseItem';
import { BornActionResult, type ExtraBornType } from '../../items/ItemDefine';
import { ItemFactory } from '../../items/ItemFactory';
import { ItemHelper } from '../../items/ItemHelper';
import { newItem } from '../../items/newItem';
import { ProduceItem } from '../../items/ProduceItem';
import type { ProduceEntry } from '../../items/producerStock';
import type { ProduceContext } from '../../producers/Operator';
import { BoardController } from '../../registry/BoardController';
import { BoardFuncHelper } from '../../registry/BoardFuncHelper';
import { BornResult } from '../BornResult';
import { WeightRandom } from '../WeightRandom';
import { BaseProcessor } from './BaseProcessor';

/** The rules that most producers have in common. */
export abstract class ProducerProcessor extends BaseProcessor {
  /**
   * Takes energy and stock, and returns the result of the production. `entry` is the drawn item; undefined if a card
   * box is opened on a full board.
   */
  abstract onBorn(producer: ProduceItem, entry: ProduceEntry | undefined, context?: ProduceContext): BornResult;

  /**
   * Can return a result before the normal checks, such as a failure for a locked box. If it returns undefined, the
   * normal checks follow.
   */
  beforeBorn(_producer: ProduceItem): BornResult | undefined {
    return undefined;
  }

  born(item: BaseItem): BornResult {
    if (!(item instanceof ProduceItem)) return BornResult.failure().setDescription('Cant born.');
    const earlyResult = this.beforeBorn(item);
    if (earlyResult) return earlyResult;
    if (BoardController.isBoardFull) {
      return BornResult.failure(BornActionResult.BoardFull).setDescription('Board is full.');
    }
    const context: ProduceContext = { isFreeToProduce: ItemHelper.checkFreeProduce };
    if (!item.canProduce && !ItemHelper.checkFreeProduce(item.itemId ?? '')) {
      return BornResult.failure(BornActionResult.ItemNoStore).setDescription('Cant produce.');
    }
    if (!item.operator.calibrate(context)) return BornResult.failure(item.operator.reason(context));
    const entry = this.produce(item);
    if (!entry) return BornResult.failure().setDescription('Prodce item failure.');
    const isTop = !ItemFactory.canCreate(ItemHelper.itemConfigForId(entry.itemId)?.mergeTarget);
    const result = this.onBorn(item, entry, { ...context, excludeDoubleBet: isTop });
    if (!result.isSuccess || !item.itemConfig?.energyUse) return result;
    this.checkDoubleBet(item, result, isTop);
    addExtraItems(result, item);
    return result;
  }

  /** Draws the next product with the producer's seed, and changes the seed. */
  produce(producer: ProduceItem): ProduceEntry | undefined {
    const draw = createProductDraw(producer, producer.seed);
    const drawn = draw.count > 0 ? draw.next() : undefined;
    producer.updateSeed();
    return drawn?.rawData;
  }

  protected handleItemCreation({ itemId, state }: ProduceEntry): BaseItem | undefined {
    return newItem(itemId, state);
  }

  /** Replaces the product by the next level of its line if the double bet applies. */
  private checkDoubleBet(producer: ProduceItem, result: BornResult, excluded: boolean): void {
    const row = result.bornItem?.itemConfig;
    if (excluded || !row || !BoardFuncHelper.isDoubleBetEnable()) return;
    if (BoardFuncHelper.doubleBetValidFor(producer.itemId ?? '')) {
      result.setBornItem(newItem(row.mergeTarget, row.mergeState));
    }
  }
}

export function createProductDraw(producer: ProduceItem, seed = 0): WeightRandom<ProduceEntry> {
  const draw = new WeightRandom<ProduceEntry>(seed);
  for (const text of producer.itemConfig?.createData ?? []) {
    const entry = ItemHelper.parseProduceConfigString(text);
    if (entry && ItemFactory.canCreate(entry.itemId)) draw.addItem(entry.itemId, entry.rate, entry);
  }
  return draw;
}

function addExtraItems(result: BornResult, producer: ProduceItem): void {
  const extraItems = Entry.getController('BoardExtraBornController');
  const infos = (extraItems?.tryExtraBorn(result) ?? []).map(({ itemIds, type }) => ({
    type: type as ExtraBornType,
    items: itemIds.flatMap((id) => newItem(id) ?? []),
  }));
  result.setExtraItemInfos(infos).setActivityDatas(extraItems?.tryBornActivityData(producer));
}
