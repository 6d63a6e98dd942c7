import type { UserUnclaimedItemModel } from './parts/UserUnclaimedItemModel';
import type { WareObject } from './parts/WareObject';
import type { WareItem } from './SavedItem';
import { hasVipRights } from './saveMoments';

type Slots = Pick<UserUnclaimedItemModel, 'wareHouseDatas' | 'vipWareHouseDatas'>;

/**
 * The rules of the warehouse over the slots of the save. VIP slots take items only while the player has VIP rights, but
 * keep what lies in them. Its window and the board's side of each move belong to the board.
 */
export class Warehouse {
  /** Slots are made anew with every load of the save, so they are asked for each time. */
  constructor(private readonly slots: () => Slots) {}

  /** As shown: VIP slots first. */
  get allWareObjects(): WareObject[] {
    return [...this.slots().vipWareHouseDatas, ...this.slots().wareHouseDatas];
  }

  getUnlockedWareObjects(): WareObject[] {
    return byId(this.slots().wareHouseDatas.filter((slot) => slot.unlocked));
  }

  /** A VIP slot that holds something is open, whatever has become of the rights. */
  getAllUnlockedWareObjects(): WareObject[] {
    return byId(this.allWareObjects.filter((slot) => slot.unlocked || (slot.isVip && slot.isFilled)));
  }

  getWareObject(wareId: string): WareObject | undefined {
    return this.allWareObjects.find((slot) => slot.wareId === wareId);
  }

  getItemById(itemId: string): WareObject | undefined {
    return this.allWareObjects.find((slot) => slot.itemData?.itemId === itemId);
  }

  /** The slot that is for sale next. */
  getCurUnlockData(): WareObject | undefined {
    return this.slots().wareHouseDatas.find((slot) => !slot.unlocked);
  }

  hasAnyItemInWareHouse(): boolean {
    return this.allWareObjects.some((slot) => slot.isFilled);
  }

  isFull(): boolean {
    return this.storageOrder().every((slot) => slot.isFilled);
  }

  /** The slot that has taken the item; none when all are full. */
  addItem(item: WareItem): WareObject | undefined {
    const slot = this.storageOrder().find((candidate) => !candidate.isFilled);
    if (slot) slot.itemData = item;
    return slot;
  }

  unlockWare(wareId: string): void {
    const slot = this.getWareObject(wareId);
    if (slot) slot.unlocked = true;
  }

  /** Puts the picked items onto the board, as many as it has room for; `put` answers whether one has found its place. */
  takeItem(freeCells: number, put: (item: WareItem) => boolean): void {
    const picked = this.allWareObjects.filter((slot) => slot.cantShow && slot.itemData);
    for (const slot of picked.slice(0, freeCells)) {
      if (slot.itemData && put(slot.itemData)) slot.itemData = undefined;
    }
  }

  /** Items by id, picked ones behind them, empty slots last. */
  sortWares(): void {
    const open = this.slots().wareHouseDatas.filter((slot) => slot.unlocked);
    const slots = [...(hasVipRights.ask() ? this.slots().vipWareHouseDatas : []), ...open];
    const filled = slots.filter((slot) => slot.itemData);
    const itemsOf = (picked: boolean) => filled.filter((slot) => slot.cantShow === picked).map((slot) => slot.itemData);
    const lying = itemsOf(false).sort((a, b) => Number(a?.itemId) - Number(b?.itemId));
    const items = [...lying, ...itemsOf(true)];
    slots.forEach((slot, index) => {
      slot.itemData = items[index];
      slot.cantShow = index >= lying.length && index < items.length;
    });
  }

  /** Where a new item looks for room. */
  private storageOrder(): WareObject[] {
    return [...(hasVipRights.ask() ? this.slots().vipWareHouseDatas : []), ...this.getUnlockedWareObjects()];
  }
}

const byId = (slots: WareObject[]): WareObject[] => slots.sort((a, b) => Number(a.wareId) - Number(b.wareId));
