import type { MergeItemModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { ScrollView } from '#engine/components/ScrollView';
import type { Node } from '#engine/Node';
import { cloneNode, instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { lowerDialog, setListHeight } from '#framework/widgets/lowerDialog';
import { LevelUpDirection } from './LevelUpDirection';
import { isItemCreator, MergeLineItemContainerView } from './MergeLineItemContainerView';
import { findGoodsOnSale, MergeLineItemSale } from './MergeLineItemSale';
import type { MergeLineData, MergeLineViewController } from './MergeLineViewController';

const COLUMNS = 4;
/** Distance between the cells and the left and right edges of the list. */
const LIST_PADDING = 15;
/** Space above the first row, because the level numbers extend above their cells. */
const LEVEL_BADGE_HEIGHT = 30;
const SOURCE_GAP = 24;
/** Height of the list in the prefab. Longer lines are scrolled. */
const MAX_LIST_HEIGHT = 420;
const LIST_BOTTOM_SPACE = 20;
/** Without producers, the window is this much lower than its prefab. */
const SOURCES_HEIGHT = 264;
/** Reduces the distance between the list and the sources, compared with the prefab. */
const SOURCES_SHIFT = 40;
const SOURCE_NODES = ['source_spacing', 'source_title', 'source_item_bg'];
/** Distance between the centres of two offers below the list. */
const OFFER_HEIGHT = 130;
/** Half of this is added to the space between the list and the first offer. */
const OFFER_GAP = 8;
const TEMPLATE = 'merge_line_item_container';

/** The merge line window. It shows all levels of an item's line, and some producers that give these items. */
@registerClass('MergeLineView')
export class MergeLineView extends BaseView {
  private readonly cells: MergeLineItemContainerView[] = [];
  /** The offers of the store, from top to bottom. */
  private readonly sales: MergeLineItemSale[] = [];
  private readonly sources: MergeLineItemContainerView[] = [];
  private opening = false;
  private timer = 0;
  /** Seconds until the daily goods of the store change. */
  private saleSecondsLeft = 0;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/mergeline/prefabs';
  }

  override onInit(): void {
    this.addEventListener(EventName.CONFIG_DATA_UPDATE, () => this.isActive() && this.refreshSale());
    const frame = this.getNodeWithName('item_select')?.child('content');
    if (!frame) return;
    const { width, height } = frame;
    tween(frame)
      .to(0.5, { width: width - 10, height: height - 10 })
      .to(0.5, { width, height })
      .repeatForever()
      .start();
  }

  override onOpen(itemId?: string): void {
    const { lines } = this;
    const data = lines?.getMergeLineInitDataWithId(itemId || lines.preferItemId);
    if (!lines || !data) return;
    lines.mergeLineData = data;
    this.setText('title_label', i18nManager.getLabel(data.lineName));
    this.refreshSale();
    this.mInitMergeLineItems(data);
    this.mInitMergeLineSourceItems(data.sourceGoodsDatas);
    this.opening = true;
    this.timer = this.loopCall(1, 1, () => this.tick());
    const [firstItem, ...others] = data.lineGoodsDatas;
    if (!firstItem || others.length || !isItemCreator(firstItem)) return;
    this.delayCall(0.3, () => {
      if (this.opening && lines.mergeLineData === data) this.onLineItemClick(firstItem.id);
    });
  }

  override onClose(): void {
    this.opening = false;
    this.timerManager?.cancel(this.timer);
  }

  /**
   * Opens the window with the products of a producer. Does nothing for other items, and for producers whose picture is
   * hidden.
   */
  onLineItemClick(itemId: string): void {
    const row = this.lines?.mergeLineData?.lineGoodsDatas.find(({ id }) => id === itemId);
    if (!row || !isItemCreator(row) || !(this.isItemUnlock(itemId) || this.isTargetItem(itemId))) return;
    Entry.getController('MergeLineItemDetailViewController')?.showView(itemId);
  }

  /** Closes the window, and opens it again with the item line of the tapped producer. */
  onSourceItemClick(itemId: string): void {
    const { lines } = this;
    if (!lines || this.isClosing) return;
    lines.mergeLineData = undefined;
    lines.hideView(() => lines.showView(itemId));
  }

  isItemUnlock(itemId: string): boolean {
    return !(PlayerManager.instance?.userData.statisticData.isNewMergeItemId(itemId) ?? true);
  }

  isTargetItem(itemId: string): boolean {
    return this.lines?.mergeLineData?.targetData.id === itemId;
  }

  private get lines(): MergeLineViewController | undefined {
    return this.viewController as MergeLineViewController | undefined;
  }

  /** Adapts the height of the window to the number of items, sources and offers. */
  private fitHeight({ lineGoodsDatas: rows, sourceGoodsDatas: sources }: MergeLineData): void {
    const list = this.getComponentWithName('merge_item_scrollview', ScrollView);
    const content = this.getNodeWithName('content');
    const side = this.getPrefabWithName(TEMPLATE)?.data.root.size?.[1];
    if (!list || !content || !side) return;
    const height = Math.min(MAX_LIST_HEIGHT, this.heightOf(rows.length, content, side) + LIST_BOTTOM_SPACE);
    const shown = this.sales.filter((sale) => sale.isActive());
    // The prefab has space for one offer. The window is higher with more offers, and lower without any.
    const reduction = OFFER_HEIGHT * (1 - shown.length);
    lowerDialog(
      this.boundNode,
      MAX_LIST_HEIGHT - height + (sources.length ? SOURCES_SHIFT : SOURCES_HEIGHT) + reduction,
      SOURCE_NODES,
    );
    setListHeight(list, height);
    shown.forEach(({ boundNode }, index) => {
      boundNode.y = list.node.y - height / 2 - (OFFER_HEIGHT + OFFER_GAP) / 2 - index * OFFER_HEIGHT;
    });
    void list.scrollTo({ y: 0 });
  }

  private heightOf(items: number, content: Node, side: number): number {
    const count = Math.ceil(items / COLUMNS);
    return LEVEL_BADGE_HEIGHT + count * side + (count - 1) * this.gap(content, side);
  }

  private mInitMergeLineItems({ lineGoodsDatas: rows }: MergeLineData): void {
    const content = this.getNodeWithName('content');
    if (!content) return;
    for (const cell of this.cells) cell.hide();
    const select = this.getNodeWithName('item_select');
    const list = this.getNodeWithName('merge_item_scrollview');
    rows.forEach((itemData, index) => {
      const cell = this.cellAt(index, content);
      if (!cell?.node) return;
      const last = index === rows.length - 1 || (index + 1) % COLUMNS === 0;
      const isTarget = this.isTargetItem(itemData.id);
      cell.show();
      this.place(cell.node, index, content);
      cell.showLineItem({
        itemData,
        isTarget,
        isKnown: this.isItemUnlock(itemData.id),
        direction: last ? LevelUpDirection.NONE : LevelUpDirection.RIGHT,
      });
      if (isTarget && select) select.position = cell.node.position;
    });
    select?.moveToEnd();
    const needed = this.heightOf(rows.length, content, this.cells[0]?.height ?? 0);
    content.height = Math.max(list?.height ?? 0, needed);
  }

  private cellAt(index: number, content: Node): MergeLineItemContainerView | undefined {
    const found = this.cells[index];
    if (found) return found;
    const cell = this.makeCell(content);
    if (!cell?.node) return undefined;
    cell.onClick = (itemId) => this.onLineItemClick(itemId);
    this.cells.push(cell);
    return cell;
  }

  private makeCell(parent: Node): MergeLineItemContainerView | undefined {
    const template = this.getPrefabWithName(TEMPLATE);
    if (!template) return undefined;
    const cell = new MergeLineItemContainerView(this);
    const node = instantiate(template);
    parent.addChild(node);
    cell.bindNode(node);
    return cell;
  }

  private gap(content: Node, side: number): number {
    return (content.width - COLUMNS * side - 2 * LIST_PADDING) / (COLUMNS - 1);
  }

  private place(node: Node, index: number, content: Node): void {
    const { width, height } = node;
    const gap = this.gap(content, width);
    const { x, top } = content.bounds;
    node.position = {
      x: x + LIST_PADDING + width / 2 + (index % COLUMNS) * (width + gap),
      y: top - LEVEL_BADGE_HEIGHT - height / 2 - Math.floor(index / COLUMNS) * (height + gap),
    };
  }

  private mInitMergeLineSourceItems(rows: readonly MergeItemModel[]): void {
    const row = this.getNodeWithName('source_item_bg');
    for (const name of ['source_title', 'source_spacing']) this.setNodeActive(name, rows.length > 0);
    for (const cell of this.sources) cell.hide();
    if (!row) return;
    rows.forEach((itemData, index) => {
      const cell = this.sources[index] ?? this.makeCell(row);
      if (!cell?.node) return;
      this.sources[index] = cell;
      cell.onClick = (itemId) => this.onSourceItemClick(itemId);
      cell.show();
      cell.showSourceItemView(itemData, true);
      const step = cell.width + SOURCE_GAP;
      cell.node.position = { x: (index - (rows.length - 1) / 2) * step, y: 0 };
    });
  }

  /** Updates the remaining time. Updates the offers when the store's daily goods have changed. */
  private tick(): void {
    const left = this.lines?.getClockDownTime() ?? 0;
    if (left > this.saleSecondsLeft) this.refreshSale();
    this.saleSecondsLeft = left;
    for (const sale of this.sales) sale.updateTime(left);
  }

  /** Shows the offers of the store. If the item that the window was opened for is on sale, its offer comes first. */
  private refreshSale(): void {
    const data = this.lines?.mergeLineData;
    if (!data) return;
    this.saleSecondsLeft = this.lines?.getClockDownTime() ?? 0;
    const ids = new Set([data.targetData.id, ...data.lineGoodsDatas.map(({ id }) => id)]);
    const goods = findGoodsOnSale([...ids]);
    for (let index = 0; index < Math.max(goods.length, this.sales.length, 1); index++) {
      const sale = this.saleAt(index);
      sale?.offer(goods[index]);
      sale?.updateTime(this.saleSecondsLeft);
    }
    this.fitHeight(data);
  }

  private saleAt(index: number): MergeLineItemSale | undefined {
    const found = this.sales[index];
    const saleNode = this.getNodeWithName('sale');
    if (found || !saleNode) return found;
    const sale = new MergeLineItemSale(
      this,
      () => this.getNodeWithName('prop_locate')?.worldPosition ?? { x: 0, y: 0 },
    );
    const node = index ? cloneNode(saleNode) : saleNode;
    if (index) saleNode.parent?.addChild(node);
    sale.bindNode(node);
    this.sales.push(sale);
    return sale;
  }
}
