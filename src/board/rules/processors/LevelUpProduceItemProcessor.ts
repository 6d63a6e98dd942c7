/*
 * Handles a tap in a fixed order: check the operator, draw an item, check for space, and only then
 * execute. The item and the sound come from the current form, and the change into the next form is
 * the last step.
 */
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import type { BaseItem } from '../../items/BaseItem';
import { BornActionResult, ItemInitialState } from '../../items/ItemDefine';
import { itemConfigForId } from '../../items/itemRows';
import { newItem } from '../../items/newItem';
import { ProduceItem } from '../../items/ProduceItem';
import { BoardController } from '../../registry/BoardController';
import { BornResult } from '../BornResult';
import { BaseProcessor } from './BaseProcessor';
import { createProductDraw } from './ProducerProcessor';

/** A tap can turn the producer into its next form, and can give an item. */
@registerClass('LevelUpProduceItemProcessor')
export class LevelUpProduceItemProcessor extends BaseProcessor {
  override onCustomMergeCondition(): boolean {
    return false;
  }

  born(item: BaseItem): BornResult {
    const row = item.itemConfig;
    if (!(item instanceof ProduceItem) || !row) return BornResult.failure().setDescription('Cant born.');
    const context = { excludeDoubleBet: true };
    // The check, the reason for a failure and the execution share one context, so they judge the
    // tap by the same options.
    if (!item.operator.calibrate(context)) return BornResult.failure(item.operator.reason(context));
    const draw = createProductDraw(item);
    const entry = draw.count > 0 ? draw.next()?.rawData : undefined;
    // Space matters only if an item was drawn. This returns before the operator executes, so a
    // full board uses up nothing.
    if (entry && BoardController.isBoardFull) {
      return BornResult.failure(BornActionResult.BoardFull).setDescription('Board is full.');
    }
    item.operator.execute(context);
    const sounds: Readonly<Record<string, string>> = AudioPath;
    // The sound depends on the level before the change: level 3 looks up `DOGCLICK_03`.
    const result = BornResult.success.setUpdateGrid(true).setAudio(sounds[`DOGCLICK_0${row.lv}`]);
    if (entry) {
      item.operator.recover();
      result.setBornItem(newItem(entry.itemId, ItemInitialState.Normal));
    }
    // Without a row for the next form, the producer stays as it is.
    const next = row.vanishMatrix ? itemConfigForId(row.vanishMatrix) : undefined;
    if (next) item.changeInto(next);
    return result;
  }
}
