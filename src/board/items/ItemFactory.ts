import type { MergeItemModel } from '#config/generated/models';
import { itemConfigForId } from '#data/itemTables';
import { ActivityResourceItem } from './ActivityResourceItem';
import { AutoProduceItem } from './AutoProduceItem';
import type { BaseItem } from './BaseItem';
import { BoxProduceItem } from './BoxProduceItem';
import { CollectItem } from './CollectItem';
import { ConsumeItem } from './ConsumeItem';
import { CustomBoxItem } from './CustomBoxItem';
import { DisappearProduceItem } from './DisappearProduceItem';
import { ItemType } from './ItemDefine';
import { LegacyDisappearAutoProduceItem } from './LegacyDisappearAutoProduceItem';
import { LegacyDisappearProduceItem } from './LegacyDisappearProduceItem';
import { LevelUpProduceItem } from './LevelUpProduceItem';
import { MachineItem } from './MachineItem';
import { MainCardBoxProduceItem } from './MainCardBoxProduceItem';
import { MatchCardBoxProduceItem } from './MatchCardBoxProduceItem';
import { MergeItem } from './MergeItem';
import { PropItem } from './PropItem';
import { ResourceItem } from './ResourceItem';
import { SafeItem } from './SafeItem';
import { TapProduceItem } from './TapProduceItem';
import { ToolItem } from './ToolItem';

/** Functions that create the items of each type. There are no items of the type `Activity`. */
const ITEM_CREATORS: Readonly<Partial<Record<ItemType, (row: MergeItemModel) => BaseItem>>> = {
  [ItemType.Merge]: () => new MergeItem(),
  [ItemType.TapProduce]: () => new TapProduceItem(),
  [ItemType.AutoProduce]: () => new AutoProduceItem(),
  [ItemType.DisappearProduce]: () => new DisappearProduceItem(),
  [ItemType.Resource]: () => new ResourceItem(),
  [ItemType.BoxProduce]: () => new BoxProduceItem(),
  [ItemType.Prop]: (row) => new PropItem(row.useRestype),
  [ItemType.LegacyDisappearProduce]: () => new LegacyDisappearProduceItem(),
  [ItemType.CustomBox]: () => new CustomBoxItem(),
  [ItemType.MainCardBox]: () => new MainCardBoxProduceItem(),
  [ItemType.MatchCardBox]: () => new MatchCardBoxProduceItem(),
  [ItemType.Tool]: (row) => new ToolItem(row.useRestype),
  [ItemType.Machine]: (row) => new MachineItem(row.useRestype),
  [ItemType.Collect]: () => new CollectItem(),
  [ItemType.LegacyDisappearAutoProduce]: () => new LegacyDisappearAutoProduceItem(),
  [ItemType.Consume]: () => new ConsumeItem(),
  [ItemType.LevelUpProduce]: () => new LevelUpProduceItem(),
  [ItemType.ActivityResource]: () => new ActivityResourceItem(),
};

export class ItemFactory {
  /**
   * True if `createItem()` can create this item, and not only a placeholder. Check this before you remove other items
   * for the new one.
   */
  static canCreate(id: string | undefined): boolean {
    const row = id ? itemConfigForId(id) : undefined;
    return row !== undefined && row.isCreator in ITEM_CREATORS;
  }

  /** Creates an item. Returns a placeholder if no table has the id, so that a saved item is not lost. */
  static createItem(id: string | undefined): BaseItem | undefined {
    if (!id) return undefined;
    const row = itemConfigForId(id);
    if (!row) return new SafeItem();
    const item = ITEM_CREATORS[row.isCreator as ItemType]?.(row);
    if (item) item.itemConfig = row;
    return item;
  }
}
