/*
 * Takes the stored wish records in reverse order on each opening and lets the list ask for rows by
 * index. Each node that the list hands over gets one `MergeRecordItem`, which is kept in a map and
 * filled again when the node comes back for another record.
 */
import { PlayerManager } from '#data/PlayerManager';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { List } from '#framework/widgets/List';
import { MergeRecordItem } from './MergeRecordItem';

@registerClass('MergeRecordView')
export class MergeRecordView extends BaseView<'remote/-card/divination/mergerecord/prefab/merge_record_view'> {
  private readonly items = new Map<Node, MergeRecordItem>();
  private records: readonly string[] = [];
  private list: List | undefined;

  override onInit(): void {
    this.list = this.getNodeWithName('scroll_view')?.getComponentInChildren(List);
    // Reads `records` when a row is drawn, so `onOpen` can replace the array without registering
    // again.
    this.list?.setItemRenderEvent((node, index) => {
      const record = this.records[index];
      if (record) this.itemOf(node).setData(record);
    });
    this.list?.init();
  }

  /** Shows the newest wish first. */
  override onOpen(): void {
    // The copy matters because `reverse` works in place and would turn round the player's stored
    // records.
    this.records = [...(PlayerManager.instance?.userData.cardData?.mergeRecords ?? [])].reverse();
    const hasRecords = this.records.length > 0;
    this.setNodeActive('no_record_node', !hasRecords);
    this.setNodeActive('scroll_view', hasRecords);
    this.list?.scrollView?.scrollTo({ y: 0 });
    // Set after `records`, since rows drawn for the new count read from that array.
    if (this.list) this.list.numItems = this.records.length;
  }

  private itemOf(node: Node): MergeRecordItem {
    let item = this.items.get(node);
    if (!item) {
      item = new MergeRecordItem(this);
      item.bindNode(node);
      this.items.set(node, item);
    }
    return item;
  }
}
