import type { UserUnclaimedItemModel } from './parts/UserUnclaimedItemModel';
import type { WareObject } from './parts/WareObject';
import type { WareItem } from './SavedItem';
import { hasVipRights } from './saveMoments';

type Slots = Pick<UserUnclaimedItemModel, 'wareHouseDatas' | 'vipWareHouseDatas'>;

/**
 * Rules of the warehouse. VIP slots accept items only while the player has VIP rights, but they keep the items that are
 * in them. The window of the warehouse is in src/board.
 */
export class Warehouse {
  /** `slots` is a function, because the slots are replaced when another save is loaded. */
  constructor(private readonly slots: () => Slots) {}

  /** All slots, in the order of the window: VIP slots first. */
  get allWareObjects(): WareObject[] {
    return [...this.slots().vipWareHouseDatas, ...this.slots().wareHouseDatas];
  }

  getUnlockedWareObjects(): WareObject[] {
    return byId(this.slots().wareHouseDatas.filter((slot) => slot.unlocked));
  }

  /**
   * Returns the unlocked slots, sorted by id. Also returns filled VIP slots, even if the player has no VIP rights any
   * more.
   */
  getAllUnlockedWareObjects(): WareObject[] {
    return byId(this.allWareObjects.filter((slot) => slot.unlocked || (slot.isVip && slot.isFilled)));
  }

  getWareObject(wareId: string): WareObject | undefined {
    return this.allWareObjects.find((slot) => slot.wareId === wareId);
  }

  getItemById(itemId: string): WareObject | undefined {
    return this.allWareObjects.find((slot) => slot.itemData?.itemId === itemId);
  }

  /** The next normal slot that is still locked. */
  getCurUnlockData(): WareObject | undefined {
    return this.slots().wareHouseDatas.find((slot) => !slot.unlocked);
  }

  hasAnyItemInWareHouse(): boolean {
    return this.allWareObjects.some((slot) => slot.isFilled);
  }

  isFull(): boolean {
    return this.storageOrder().every((slot) => slot.isFilled);
  }

  /**
   * Puts the item into the first free slot that the player can use, and returns this slot. Returns undefined if there
   * is none.
   */
  addItem(item: WareItem): WareObject | undefined {
    const slot = this.storageOrder().find((candidate) => !candidate.isFilled);
    if (slot) slot.itemData = item;
    return slot;
  }

  unlockWare(wareId: string): void {
    const slot = this.getWareObject(wareId);
    if (slot) slot.unlocked = true;
  }

  /**
   * Moves the selected items to the board, at most `freeCells`. `put` returns false if there is no cell for an item.
   * The item then stays in the warehouse.
   */
  takeItem(freeCells: number, put: (item: WareItem) => boolean): void {
    const picked = this.allWareObjects.filter((slot) => slot.cantShow && slot.itemData);
    for (const slot of picked.slice(0, freeCells)) {
      if (slot.itemData && put(slot.itemData)) slot.itemData = undefined;
    }
  }

  /**
   * Sorts the items in the usable slots: first the unselected items by id, then the selected ones. The empty slots come
   * last.
   */
  sortWares(): void {
    const open = this.slots().wareHouseDatas.filter((slot) => slot.unlocked);
    const slots = [...(hasVipRights.ask() ? this.slots().vipWareHouseDatas : []), ...open];
    const filled = slots.filter((slot) => slot.itemData);
    const itemsOf = (picked: boolean) => filled.filter((slot) => slot.cantShow === picked).map((slot) => slot.itemData);
    const unselected = itemsOf(false).sort((a, b) => Number(a?.itemId) - Number(b?.itemId));
    const items = [...unselected, ...itemsOf(true)];
    slots.forEach((slot, index) => {
      slot.itemData = items[index];
      slot.cantShow = index >= unselected.length && index < items.length;
    });
  }

  /** The usable slots, in the order in which new items fill them. */
  private storageOrder(): WareObject[] {
    return [...(hasVipRights.ask() ? this.slots().vipWareHouseDatas : []), ...this.getUnlockedWareObjects()];
  }
}

const byId = (slots: WareObject[]): WareObject[] => slots.sort((a, b) => Number(a.wareId) - Number(b.wareId));
