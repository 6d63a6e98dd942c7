import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { PlayerManager } from '#data/PlayerManager';
import { hasVipRights } from '#data/saveMoments';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { lowerDialog, setListHeight } from '#framework/widgets/lowerDialog';
import { SDKManager } from '#platform/SDKManager';
import { CleanItemEvent, RecycleItemEvent } from '../../items/ItemDefine';
import type { WareHouseViewController } from '../WareHouseViewController';
import type { WareGrid } from './WareGrid';
import { WareLock } from './WareLock';
import { WareSlotList } from './WareSlotList';

/** Distance from the centre of a slot down to its price. 1 is the height of the slot. */
const LOCK_OFFSET = 0.4;
const CLOSE_BUTTON_SIZE = 80;
/** Height of the list in the prefab. A longer list is scrolled. */
const MAX_LIST_HEIGHT = 500;
const PRICE_HEIGHT = 10;

const statusBar = () => Entry.getController('StatusBarViewController');

/** Returns the controller of the window that sells access to the VIP slots; undefined if purchases are not possible. */
const getRightsStore = () =>
  SDKManager.Pay.hasPay ? Entry.getController('StoreHotSaleQuickViewController') : undefined;

/** The warehouse window. The player taps the items that return to the board when the window closes. */
@registerClass('WareHouseView')
export class WareHouseView extends BaseView {
  private readonly slotList = new WareSlotList(this);
  private readonly lock = new WareLock(this);
  /** True while the payment for a slot is animated. */
  private animating = false;
  private _guideGridIndex = 0;

  override viewPrefabDirectory(): string {
    return 'remote/warehouse/prefab';
  }

  override onInit(): void {
    const lock = this.getNodeWithName('ware_lock');
    if (lock) this.lock.bindNode(lock);
    this.lock.onUnlockBtnClick = (pressed) => this.onGridUnlock(pressed);
    this.slotList.init();
    this.slotList.onGridClick = (grid) => this.onGridClick(grid);
    this.addClickEventListenerByName('sort_btn', this.onSortButtonHandle);
    this.addClickEventListenerByName('vip_unlock_btn', this.onVipUnlockButtonHandle);
    this.addEventListener(RecycleItemEvent, (payload) => this.recycleItems(payload));
    this.addEventListener(CleanItemEvent, () => this.slotList.updateGrids());
    this.addEventListener(EventName.CONFIG_DATA_UPDATE, () => this.updateLockGrid());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => {
      this.updateView();
      this.updateLockGrid();
    });
    const guides = Entry.getManager('GuideManager');
    guides?.registerGuideDataSource('WareHouseCloseLocation', this);
    guides?.registerGuideDataSource('WareHouseGridLocation', this);
    guides?.registerGuideDelegate('TakeItemFromWareHouseAction', this);
  }

  override onOpen(): void {
    this.initGridState();
    void this.slotList.scrollView?.scrollTo({ y: 0 });
    this.updateView();
    this.updateLockGrid();
    this.addEventListener(EventName.TRY_CARD_OVERDUE, () => this.updateView());
    setCountersAboveDim(true, this.boundNode);
  }

  override onClose(): void {
    this.removeEventListener(EventName.TRY_CARD_OVERDUE);
    setCountersAboveDim(false);
    this.warehouse.takeItem();
    this.initGridState();
  }

  updateView(): void {
    const { allWareObjects: all, mVipWareObjects: vipSlots, wareObjects: normalSlots } = this.warehouse;
    const hasVips = hasVipRights.ask() || vipSlots.some((slot) => slot.isFilled);
    // The VIP slots are hidden if they are empty and the player can't get access to them.
    this.slotList.allGrids = hasVips || getRightsStore() ? all : normalSlots;
    this.setNodeActive('vip_cover', !hasVips && getRightsStore() !== undefined);
    const isEmpty = !all.some((slot) => slot.isFilled);
    this.setNodeActive('hint', !isEmpty);
    this.setNodeActive('empty_hint', isEmpty);
    this.fitHeight();
    this.slotList.resizeScrollContent();
    this.slotList.updateGrids();
  }

  private fitHeight(): void {
    const { scrollView, rowsHeight } = this.slotList;
    if (!scrollView) return;
    const height = Math.min(MAX_LIST_HEIGHT, rowsHeight + PRICE_HEIGHT);
    lowerDialog(this.boundNode, MAX_LIST_HEIGHT - height, ['sort_btn']);
    setListHeight(scrollView, height);
  }

  /** Shows the price on the next slot that the player can buy. */
  updateLockGrid(): void {
    const { slotList, lock } = this;
    const index = slotList.allGrids.findIndex((slot) => !slot.isVip && !slot.unlocked);
    const slot = slotList.allGrids[index];
    if (!slot) {
      lock.hide();
      return;
    }
    const { x, y } = slotList.getGridPos(index);
    lock.boundNode.position = { x, y: y - slotList.gridSize.height * LOCK_OFFSET };
    lock.wareId = slot.wareId;
    lock.updateView();
    lock.showView(true);
  }

  /**
   * Chooses an item if the board has space for it. The item disappears at once, and is put on the board when the window
   * closes.
   */
  onGridClick(grid: WareGrid): void {
    const slot = grid.wareData;
    if (!slot?.itemData || slot.cantShow) return;
    const emptyCellCount = PlayerManager.instance?.userData.boardData?.gameBoard.validGridCount ?? 0;
    if (emptyCellCount <= this.slotList.allGrids.filter((each) => each.cantShow).length) {
      TipsManager.instance?.show('tishi_qpfull');
      grid.wareItem?.playRockAnim();
      return;
    }
    slot.cantShow = true;
    const show = () => {
      if (this.isValid() && this.slotList.allGrids.includes(slot)) grid.showView();
    };
    void grid.wareItem?.playPickAnimation().then(show);
  }

  onGridUnlock(lock: WareLock): void {
    const { unlockType, unlockCost, wareId } = lock;
    const resources = PlayerManager.instance?.userResData;
    if (this.animating || unlockType === undefined || !resources) return;
    if (resources.getResourceByType(unlockType) < unlockCost) {
      TipsManager.instance?.show(unlockType === ResourceType.Coin ? 'tishi_nocoins' : 'tishi_nodiamond');
      return;
    }
    this.warehouse.unlockWare(wareId);
    resources.minusResource(unlockType, unlockCost, UseType.UnlockWareHouse);
    this.animating = true;
    this.showPayment(unlockType, unlockCost, () => {
      this.animating = false;
      if (!this.isValid()) return;
      this.updateView();
      this.updateLockGrid();
    });
  }

  onSortButtonHandle(): void {
    this.warehouse.sortWares();
    this.updateView();
  }

  onVipUnlockButtonHandle(): void {
    this.warehouse.hideView();
    getRightsStore()?.skipToRights();
  }

  recycleItems({ items }: { readonly items: readonly { readonly newItemId: string }[] }): void {
    const isNew = (itemId: string | undefined) => items.some(({ newItemId }) => newItemId === itemId);
    if (this.slotList.allGrids.some(({ itemData }) => isNew(itemData?.itemId))) this.slotList.updateGrids();
  }

  /** Marks all items as not chosen. */
  initGridState(): void {
    for (const slot of this.warehouse.allWareObjects) slot.cantShow = false;
  }

  /** Area of the first normal slot in world coordinates, or of the first VIP slot if the player can use VIP slots. */
  getFirstGridRect(): Rect {
    const index = this.slotList.allGrids.findIndex((slot) => slot.isVip === hasVipRights.ask());
    return index < 0 ? new Rect(0, 0, 0, 0) : this.slotList.getGridWorldRect(index);
  }

  /** Returns the area that a tutorial highlights, in world coordinates: the close button or a slot. */
  shape(name: string): Rect | undefined {
    if (!this.isActive()) return undefined;
    if (name === 'WareHouseCloseLocation') {
      const { x, y } = this.getNodeWithName('close_btn')?.worldBounds.center ?? { x: 0, y: 0 };
      return new Rect(x - CLOSE_BUTTON_SIZE / 2, y - CLOSE_BUTTON_SIZE / 2, CLOSE_BUTTON_SIZE, CLOSE_BUTTON_SIZE);
    }
    const index = this.slotList.allGrids.findIndex((slot) => slot.isFilled);
    this._guideGridIndex = Math.max(0, index);
    return index < 0 ? this.getFirstGridRect() : this.slotList.getGridWorldRect(index);
  }

  /** Runs a tutorial step: does the same as a tap on the slot that `shape()` has found. */
  async execute(): Promise<void> {
    const slot = this.slotList.allGrids[this._guideGridIndex];
    if (slot) this.onGridClick(this.slotList.getWareGridWithId(slot.wareId));
  }

  private get warehouse(): WareHouseViewController {
    return this.viewController as WareHouseViewController;
  }

  /** Animates the coins or diamonds that the player has paid for a slot, and then hides the price. */
  private showPayment(resourceType: ResourceType, addValue: number, done: () => void): void {
    const call = () => {
      if (this.isValid()) this.lock.hideView(done);
      else done();
    };
    const bar = statusBar();
    if (!bar) {
      call();
      return;
    }
    const animationPoint = bar.getTargetWorldPointByResType(resourceType);
    const upResModel = { resourceType, addValue, animationPoint, targetWorldPoint: this.lock.getButtonPoint() };
    bar.showUseResAnimation({ upResModel, call });
  }
}
