import type { GiftModel } from '#config/generated/models';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { GiftBoxItem } from '../packs/GiftBoxItem';

/** Ids of packs that this page does not show. */
const SOLD_ELSEWHERE: readonly string[] = ['180014', '180015'];
/** Distance from the top of the page to the centre of the first pack. */
const FIRST_CELL_OFFSET = 146;
const CELL_DISTANCE = 276;

/** The store page with the gift packs. */
export class StoreGiftBoxView extends ChildView {
  private giftBoxs: readonly GiftBoxItem[] = [];

  constructor(store: BaseView, node: Node) {
    super(store);
    this.bindNode(node);
  }

  override onInit(): void {
    this.boundNode.on(ScrollEvent.Scrolling, () => this.hideOffscreenCells(), this);
  }

  /** Creates the cells of the current packs. Called each time the page is opened. */
  upItem(): void {
    const packs = Entry.getController('GiftPackController');
    packs?.resetGiftBoxs();
    for (const cell of this.giftBoxs) cell.destroy();
    const rows = new Set((packs?.giftBoxs ?? []).filter(({ id }) => !SOLD_ELSEWHERE.includes(id)));
    this.giftBoxs = [...rows].flatMap((row, index) => this.createCell(row, index) ?? []);
    const content = this.scroll?.content;
    if (content) content.height = CELL_DISTANCE * rows.size + 2 * FIRST_CELL_OFFSET - CELL_DISTANCE;
    this.hideOffscreenCells();
  }

  /** Updates the remaining times of the packs. Called every second. */
  upTime(): void {
    if (this.isActive()) for (const cell of this.giftBoxs) cell.upTime();
  }

  private get scroll(): ScrollView | undefined {
    return this.boundNode.getComponent(ScrollView);
  }

  private createCell(row: GiftModel, index: number): GiftBoxItem | undefined {
    const style = Math.min(Math.max(row.bordertype, 1), 2);
    const template = this.parentView?.getPrefabWithName(`gift_box_item_style_${style}`);
    if (!template) return undefined;
    const node = instantiate(template);
    node.position = { x: 0, y: -FIRST_CELL_OFFSET - CELL_DISTANCE * index };
    this.scroll?.content?.addChild(node);
    const cell = new GiftBoxItem(this.parentView);
    cell.bindNode(node);
    cell.setModel(row);
    cell.upUI();
    return cell;
  }

  private hideOffscreenCells(): void {
    const from = this.scroll?.offset.y ?? 0;
    const to = from + (this.scroll?.view?.height ?? 0);
    this.giftBoxs.forEach((cell, index) => {
      const middle = FIRST_CELL_OFFSET + CELL_DISTANCE * index;
      cell.nodeActive = middle + CELL_DISTANCE >= from && middle - CELL_DISTANCE <= to;
    });
  }
}
