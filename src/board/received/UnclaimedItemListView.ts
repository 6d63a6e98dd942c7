import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import type { UnclaimedEntry } from '#data/parts/UnclaimedData';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { space } from '#framework/constants/style';
import { BaseView } from '#framework/views/BaseView';
import { List } from '#framework/widgets/List';
import { CleanItemEvent, RecycleItemEvent } from '../items/ItemDefine';
import { BoardController } from '../registry/BoardController';
import { UnclaimedItem } from './UnclaimedItem';
import type { UnclaimedItemListViewController } from './UnclaimedItemListViewController';

/** Highest number of visible rows. The half row shows that the list can be scrolled. */
const MAX_VISIBLE_ROWS = 3.5;
const RESIZE_SECONDS = 0.3;

/** The list of received items. A tap on a row puts one item of this kind on the board. */
@registerClass('UnclaimedItemListView')
export class UnclaimedItemListView extends BaseView {
  private unclaimedGridDatas: readonly UnclaimedEntry[] = [];
  private readonly items = new Map<Node, UnclaimedItem>();
  /** Height of the background without rows. */
  private initHeight = 0;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/task-3/unclaimed';
  }

  override onInit(): void {
    this.initHeight = this.getNodeWithName('scroll_bg')?.height ?? 0;
    this.list?.init();
    this.list?.setItemRenderEvent((node, index) => this.showItem(node, index));
    this.addClickEventListenerByName('bg_top', () => this.viewController?.hideView());
    for (const event of [RecycleItemEvent, CleanItemEvent, EventName.USER_DATA_UPDATE] as const) {
      this.addEventListener(event, () => this.updateView());
    }
  }

  /** Opens the list at `worldPoint` (world coordinates), but not beyond the left edge of the screen. */
  override onOpen(worldPoint: Point): void {
    const { boundNode } = this;
    const x = Math.max(worldPoint.x, boundNode.width / 2 + space.margin / 2);
    boundNode.position = boundNode.parent?.toLocal({ x, y: worldPoint.y }) ?? worldPoint;
    this.resize(0);
    this.updateView();
    void this.scroll?.scrollTo({ y: 0 });
  }

  override onClose(): void {
    dispatchUnclaimedChange();
  }

  updateView(): void {
    const receivedItems = this.received.getUnclaimedData(BoardController.curBoardType);
    this.unclaimedGridDatas = receivedItems?.datas ?? [];
    this.setText('count', receivedItems?.count ?? 0);
    this.animDisplay();
  }

  /** Moves one item of this row to the board, if the board has an empty cell. */
  takeItem(item: UnclaimedItem): void {
    if (!this.received.putOnBoard(item.itemId, item.boundNode.worldPosition)) return;
    this.updateView();
    if (this.unclaimedGridDatas.length <= 1) this.viewController?.hideView();
  }

  /** Does the same as a tap on a row. Returns false if the row is not visible. */
  takeTargetUnclaimed(index: number): boolean {
    const item = this.itemAt(index);
    if (item) this.takeItem(item);
    return item !== undefined;
  }

  getTargetItemWorldPos(index: number): Point | undefined {
    return this.itemAt(index)?.boundNode.worldPosition;
  }

  /** Animates the list to the height of its rows, up to `MAX_VISIBLE_ROWS`. */
  private animDisplay(): void {
    const { list, scroll } = this;
    const kinds = this.unclaimedGridDatas.length;
    const height = (list?.itemPrefab?.data.root.size?.[1] ?? 0) * Math.min(kinds, MAX_VISIBLE_ROWS);
    for (const node of [scroll?.node, scroll?.view]) if (node) node.height = height;
    if (list) list.numItems = kinds;
    const background = this.getNodeWithName('scroll_bg');
    if (!background) return;
    engine.tweens.stopAllByTarget(background);
    const grown = { height: this.initHeight + height };
    tween(background)
      .to(RESIZE_SECONDS, grown, {
        easing: 'quadOut',
        onUpdate: () => this.resize(background.height - this.initHeight),
      })
      .start();
  }

  /** Sets the visible height of the rows. */
  private resize(height: number): void {
    const [background, mask] = [this.getNodeWithName('scroll_bg'), this.getNodeWithName('scroll_mask')];
    if (background) background.height = this.initHeight + height;
    if (mask) mask.height = height;
  }

  private showItem(node: Node, index: number): void {
    const item = this.items.get(node) ?? this.makeItem(node);
    item.gridData = this.unclaimedGridDatas[index];
    item.updateView();
  }

  private makeItem(node: Node): UnclaimedItem {
    const item = new UnclaimedItem(this);
    item.bindNode(node);
    item.onClick = (clicked) => this.takeItem(clicked);
    this.items.set(node, item);
    return item;
  }

  private itemAt(index: number): UnclaimedItem | undefined {
    const entry = this.unclaimedGridDatas[index];
    return [...this.items.values()].find((item) => item.isActive() && item.gridData === entry);
  }

  private get received(): UnclaimedItemListViewController {
    return this.viewController as UnclaimedItemListViewController;
  }

  private get list(): List | undefined {
    return this.getComponentWithName('list', List);
  }

  private get scroll(): ScrollView | undefined {
    return this.getComponentWithName('scroll', ScrollView);
  }
}
