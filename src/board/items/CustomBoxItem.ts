import { registerClass } from '#framework/classes/registry';
import type * as pb from '#schema/pb';
import { BaseItem } from './BaseItem';

/**
 * A chest from which the player chooses one item. `selectedItems` are the offered items; empty until they are drawn.
 */
@registerClass('CustomBoxItem')
export class CustomBoxItem extends BaseItem {
  selectedItems: string[] = [];

  get hasShow(): boolean {
    return this.selectedItems.length > 0;
  }

  override serialization(): pb.BoardItem | undefined {
    const record = super.serialization();
    if (record) record.customItems = [...this.selectedItems];
    return record;
  }

  protected override read(record: pb.BoardItem): void {
    super.read(record);
    this.selectedItems = [...record.customItems];
  }
}
