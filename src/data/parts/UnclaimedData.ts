/*
 * Keeps received items as counted entries in one ordered list until they are taken. The list is
 * wider than what the getters show: `datas` hides entries with a count of 0 and items without a
 * table row, and the totals, the first item and the saved data all build on `datas`. Taking,
 * clearing and replacing only change counts, so emptied entries stay in the list and their ids
 * remain visible through `itemIds`.
 */
import { create } from '@bufbuild/protobuf';
import { Logger } from '#framework/host/Logger';
import * as pb from '#schema/pb';
import { itemConfigForId } from '../itemTables';

export interface UnclaimedEntry {
  itemId: string;
  count: number;
}

/** Received items that wait for a free board cell. Items that no table contains are not saved. */
export class UnclaimedData {
  private entries: UnclaimedEntry[] = [];

  get datas(): UnclaimedEntry[] {
    return this.entries.filter((entry) => entry.count > 0 && itemConfigForId(entry.itemId));
  }

  get count(): number {
    return this.datas.reduce((sum, entry) => sum + entry.count, 0);
  }

  get kindNum(): number {
    return this.datas.length;
  }

  /**
   * `setItemData` puts its item at the front, so this is normally the item that was added last,
   * not the one that has waited longest.
   */
  get firstItemId(): string | undefined {
    return this.datas[0]?.itemId;
  }

  /** Ids of all received items, including those whose count is 0. */
  get itemIds(): readonly string[] {
    return this.entries.map(({ itemId }) => itemId);
  }

  /**
   * Loads the received items. Old saves contain one id for each item (`itemIds`), newer saves contain counts
   * (`entries`).
   */
  initUnclaimedData(itemIds: readonly string[] = [], entries: readonly pb.UnclaimedData[] = []): void {
    if (entries.length > 0) this.initWithDatas(entries);
    else this.initWithItemIds(itemIds);
  }

  initWithDatas(entries: readonly pb.UnclaimedData[]): void {
    this.entries = entries.map(({ itemId = '', count = 0 }) => ({ itemId, count }));
  }

  initWithItemIds(itemIds: readonly string[]): void {
    // Repeated ids add up: starting from an empty list, the ids a, b, a give a the count 2 and b
    // the count 1.
    for (const itemId of itemIds) this.getOrCreateUnclaimedData(itemId).count += 1;
  }

  /**
   * Returns the entry from the list itself, not a copy, so callers change the stored count through
   * it. A new entry has count 0, which keeps it out of `datas` until the count is raised. Unlike
   * `setItemData`, this does not check the item tables.
   */
  getOrCreateUnclaimedData(itemId: string): UnclaimedEntry {
    const found = this.entries.find((entry) => entry.itemId === itemId);
    if (found) return found;
    const entry = { itemId, count: 0 };
    this.entries.push(entry);
    return entry;
  }

  has(itemId: string): boolean {
    return this.countOf(itemId) > 0;
  }

  addItem(itemId: string, count = 1): void {
    this.setItemData(itemId, this.countOf(itemId) + count);
  }

  /**
   * Replaces the count instead of adding to it, and moves the item to the front. Ids without a
   * table row are ignored. A count of 0 keeps the entry, so the id still appears in `itemIds`.
   */
  setItemData(itemId: string, count = 0): void {
    if (!itemId || !itemConfigForId(itemId)) return;
    this.entries = [{ itemId, count }, ...this.entries.filter((entry) => entry.itemId !== itemId)];
  }

  takeItemWithId(itemId: string): boolean {
    const entry = this.entries.find((candidate) => candidate.itemId === itemId && candidate.count > 0);
    if (!entry) {
      Logger.info(`Unclaimed take item ${itemId} failed: Item data not found!`);
      return false;
    }
    entry.count -= 1;
    return true;
  }

  replaceItem(oldItemId: string, newItemId: string): void {
    const old = this.getOrCreateUnclaimedData(oldItemId);
    const count = old.count;
    // The old count is emptied before the new entry is raised. If both ids are equal, a count of 3
    // goes to 0 and back to 3; in the reverse order it would be lost.
    old.count = 0;
    this.getOrCreateUnclaimedData(newItemId).count += count;
  }

  clearItems(itemIds: readonly string[]): void {
    for (const entry of this.entries) if (itemIds.includes(entry.itemId)) entry.count = 0;
  }

  /** Returns the ids of received items from these item lines. */
  hadLineItems(mergeLines: readonly string[]): string[] {
    return this.entries
      .filter((entry) => entry.count > 0 && isFromLines(entry.itemId, mergeLines))
      .map((entry) => entry.itemId);
  }

  clearLineItems(mergeLines: readonly string[]): void {
    this.clearItems(this.hadLineItems(mergeLines));
  }

  clearAllDatas(): void {
    this.entries = [];
  }

  /**
   * Builds on `datas`, so emptied entries do not survive saving and loading.
   */
  serialization(): pb.UnclaimedData[] {
    return this.datas.map((entry) => create(pb.UnclaimedDataSchema, entry));
  }

  countOf(itemId: string): number {
    return this.entries.find((entry) => entry.itemId === itemId)?.count ?? 0;
  }
}

const isFromLines = (itemId: string, mergeLines: readonly string[]): boolean =>
  mergeLines.includes(itemConfigForId(itemId)?.ownchain ?? '');
