import { startGuide } from '#common/guides';
import { dispatchUnclaimedChange, UpdateUnclaimedDisplayItem } from '#common/rewards/unclaimedChanged';
import type { UnclaimedData } from '#data/parts/UnclaimedData';
import { type Point, Rect, ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { ChildView } from '#framework/views/ChildView';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { CleanItemEvent, RecycleItemEvent } from '../items/ItemDefine';
import { ItemSprite } from '../view/items/ItemSprite';
import type { UnclaimedItemListViewController } from './UnclaimedItemListViewController';

interface CupToReset {
  readonly resetChains: readonly string[];
}

const MOVE_SECONDS = 0.5;
const ICON_SIZE = 76;

/** The button in the order bar for received items. It shows the first item, and how many items there are in total. */
@registerClass('UnclaimedItemButton')
export class UnclaimedItemButton extends ChildView {
  /** The board whose received items the button shows. Set by the order bar. */
  boardType = BoardType.MAIN;
  private readonly icon = new ItemSprite(this);
  private shownId: string | undefined;

  override onInit(): void {
    const icon = this.getNodeWithName('item_icon');
    if (icon) this.icon.bindNode(icon);
    this.addClickEventListener(this.boundNode, this.onClick);
    this.addEventListener(UpdateUnclaimedDisplayItem, () => {
      this.updateView();
      this.checkGuide();
    });
    for (const event of [RecycleItemEvent, CleanItemEvent, EventName.USER_DATA_UPDATE] as const) {
      this.addEventListener(event, () => this.updateView());
    }
    this.updateView();
  }

  get isEmpty(): boolean {
    return !this.unclaimedData?.count;
  }

  /** True if the item is in this board's list of received items. */
  hasItem(itemId: string): boolean {
    return this.unclaimedData?.has(itemId) ?? false;
  }

  get isListShow(): boolean {
    return Boolean(this.list?.isViewVisible && this.list.getView()?.isActive());
  }

  canShow(): boolean {
    return !this.isEmpty && !this.isListShow;
  }

  /** True while the list is open. The order bar then keeps space for this button. */
  needCountWidth(): boolean {
    return this.isListShow;
  }

  getViewRect(): Rect {
    return this.node?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  showView(): void {
    this.show();
    this.checkGuide();
  }

  hideView(): void {
    this.hide();
  }

  setAnimationPaused(isPaused: boolean): void {
    const jump = this.getComponentWithName('item_icon', JumpAnimation);
    if (jump?.isPlaying !== isPaused) return;
    if (isPaused) jump.stop();
    else jump.play();
  }

  updateView(): void {
    const list = this.unclaimedData;
    const first = list?.firstItemId;
    if (first !== this.shownId) {
      this.shownId = first;
      this.icon.clear();
      if (first) this.icon.reload(first);
    }
    this.setText('count', list?.count ?? 0);
  }

  /** Puts the first received item on the board, as a step of a tutorial. */
  noviceTakeFirstItem(): void {
    this.takeFirstItem();
  }

  /** Opens the list of received items. Resolves when it is open, or when it could not open. */
  openUnclaimedList(): Promise<void> {
    const { list } = this;
    const { x, y } = this.boundNode.worldPosition;
    if (!list) return Promise.resolve();
    return new Promise((resolve) => {
      list.showView({ x, y: y + this.height / 2 }, () => {
        if (this.isListShow) this.hideView();
        resolve();
      });
    });
  }

  /** Removes the received items of the lines `resetChains`, and animates one of each kind to `taskPosition`. */
  collectItemsTo({ cupData, taskPosition }: { readonly cupData: CupToReset; readonly taskPosition: Point }): void {
    const list = this.unclaimedData;
    const ids = list?.hadLineItems(cupData.resetChains) ?? [];
    if (!ids.length) return;
    list?.clearLineItems(cupData.resetChains);
    this.updateView();
    for (const id of ids) void this.animateItemTo(id, taskPosition);
  }

  private get list(): UnclaimedItemListViewController | undefined {
    return Entry.getController('UnclaimedItemListViewController');
  }

  private get unclaimedData(): UnclaimedData | undefined {
    return this.list?.getUnclaimedData(this.boardType);
  }

  private onClick(): void {
    const kinds = this.unclaimedData?.kindNum ?? 0;
    if (!kinds) Logger.info('game reward collection no data!!');
    else if (kinds === 1) this.takeFirstItem();
    else void this.openUnclaimedList();
  }

  private takeFirstItem(): void {
    const first = this.unclaimedData?.firstItemId;
    if (first && this.list?.putOnBoard(first, this.boundNode.worldPosition)) dispatchUnclaimedChange();
  }

  private checkGuide(): void {
    if (this.isActive()) startGuide('checkChefTakeFruitBoxGuide');
  }

  private async animateItemTo(itemId: string, to: Point): Promise<void> {
    const start = this.getNodeWithName('item_icon')?.worldPosition ?? ZERO;
    const parent = this.boundNode.parent;
    if (!parent) return;
    const node = new Node(`item_${itemId}`);
    node.size = { width: ICON_SIZE, height: ICON_SIZE };
    parent.addChild(node);
    node.position = parent.toLocal(start);
    const { x, y } = parent.toLocal(to);
    const itemSprite = new ItemSprite(this);
    itemSprite.bindNode(node);
    itemSprite.reload(itemId);
    await tween(node).to(MOVE_SECONDS, { x, y }).finished();
    itemSprite.destroy();
  }
}
