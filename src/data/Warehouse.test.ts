/*
 * Checks how warehouse slots fill, sort, empty and survive a reload, and how unclaimed items are
 * counted, taken and passed on. Each test starts from a fresh save model, and the warehouse reads
 * its slots from whichever model `save` holds at that moment. Ports stand in for the board, VIP
 * rights and other features, so attaching or detaching one changes what the same calls do.
 */
import { create } from '@bufbuild/protobuf';
import { beforeEach, expect, it } from 'vitest';
import type { BaseItem } from '#board/items/BaseItem';
import { PrefUtils } from '#framework/host/PrefUtils';
import { connectPorts, resetPorts } from '#framework/host/ports';
import * as pb from '#schema/pb';
import { GetType } from './enums/GetType';
import type { SavedItem } from './SavedItem';
import { createItemFromId, hasVipRights, takeItemForOtherBoard } from './saveMoments';
import { fillSaveTables } from './testing/testTables';
import { UserDataModel } from './UserDataModel';
import { Warehouse } from './Warehouse';

/** Test double of a board item. It only keeps its record. */
class Item implements SavedItem {
  private record: pb.BoardItem;

  constructor(readonly itemId: string) {
    this.record = create(pb.BoardItemSchema, { id: itemId });
  }

  serialization(): pb.BoardItem {
    return this.record;
  }

  deserialization(record: pb.BoardItem): void {
    this.record = record;
  }
}

/** `Item` has all members of a board item that the warehouse uses. */
const createItem = (id: string): BaseItem => new Item(id) as unknown as BaseItem;

let save: UserDataModel;
let warehouse: Warehouse;

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => {} });
  PrefUtils.clearAll();
  fillSaveTables();
  createItemFromId.attach('board', (id) => createItem(id));
  // The sorting test leaves VIP rights attached. If they stayed, the next test would put 10001
  // into the VIP slot instead of the first normal one.
  hasVipRights.detach('card');
  save = new UserDataModel();
  // The arrow function reads `save` at each call, so the warehouse follows when a test assigns a
  // new model.
  warehouse = new Warehouse(() => save.unclaimedData);
});

const stored = (): (string | undefined)[] => warehouse.allWareObjects.map((slot) => slot.itemData?.itemId);

it('fills unlocked slots, and VIP slots first if the player has VIP rights', () => {
  warehouse.addItem(createItem('10001'));
  expect(warehouse.addItem(createItem('10002'))).toBeUndefined();
  hasVipRights.attach('card', () => true);
  expect(warehouse.addItem(createItem('10011'))?.isVip).toBe(true);
  hasVipRights.detach('card');
  expect(stored()).toEqual(['10011', '10001', undefined]);
  // Slot 2 is still empty but locked, and without VIP rights the VIP slot is not counted, so one
  // filled slot is enough for full.
  expect([warehouse.isFull(), warehouse.getCurUnlockData()?.wareId]).toEqual([true, '2']);
});

it('sorts items by id, with selected items last', () => {
  warehouse.unlockWare('2');
  hasVipRights.attach('card', () => true);
  for (const id of ['10011', '10002', '10001']) warehouse.addItem(createItem(id));
  const picked = warehouse.getItemById('10001');
  if (picked) picked.cantShow = true;
  warehouse.sortWares();
  // 10001 is selected, so it follows 10011 despite its lower id. The selection mark moves with it
  // to the last slot.
  expect(stored()).toEqual(['10002', '10011', '10001']);
  expect(warehouse.allWareObjects.map((slot) => slot.cantShow)).toEqual([false, false, true]);
});

it('moves only as many items as the board has free cells, and keeps the others', () => {
  warehouse.unlockWare('2');
  for (const id of ['10001', '10002']) warehouse.addItem(createItem(id));
  // This also marks the empty VIP slot, which must not use up the one free cell.
  for (const slot of warehouse.allWareObjects) slot.cantShow = true;
  warehouse.takeItem(1, () => false);
  expect(stored()).toEqual([undefined, '10001', '10002']);
  // `put` would accept both items, but the limit of 1 stops after 10001.
  warehouse.takeItem(1, () => true);
  expect(stored()).toEqual([undefined, undefined, '10002']);
});

it('loads an item unchanged, with and without the code of the board', () => {
  const item = createItem('10001');
  item.deserialization(create(pb.BoardItemSchema, { id: '10001', customValue: 0, produceSeed: 5 }));
  warehouse.addItem(item);
  const before = save.unclaimedData.serialization();
  save.synchronize();
  createItemFromId.detach('board');
  save = new UserDataModel();
  expect(save.unclaimedData.serialization()).toEqual(before);
  // The slot counts as filled while its item cannot be created yet, so `itemData` is undefined.
  // Index 1 is the first normal slot, after the VIP slot.
  expect([warehouse.hasAnyItemInWareHouse(), stored()[1]]).toEqual([true, undefined]);
  createItemFromId.attach('board', (id) => createItem(id));
  expect(warehouse.getItemById('10001')?.itemData?.serialization()?.produceSeed).toBe(5);
});

it('returns the last received item first, as often as it was received', () => {
  const { unclaimedItemData } = save.unclaimedData;
  for (const id of ['10001', '10002', '10001', 'unknown']) unclaimedItemData.addItem(id);
  // The id "unknown" is not counted: two kinds remain, with 2 + 1 = 3 items.
  expect([unclaimedItemData.firstItemId, unclaimedItemData.kindNum, unclaimedItemData.count]).toEqual(['10001', 2, 3]);
  expect([1, 2, 3].map(() => unclaimedItemData.takeItemWithId('10001'))).toEqual([true, true, false]);
  unclaimedItemData.replaceItem('10002', '10011');
  expect(unclaimedItemData.datas).toEqual([{ itemId: '10011', count: 1 }]);
  unclaimedItemData.clearLineItems(['20004']);
  expect(unclaimedItemData.count).toBe(0);
});

it('hands items of other boards over to their features', () => {
  const taken: string[] = [];
  // `push` returns the new length, so the handler records the id and answers true in one
  // expression.
  takeItemForOtherBoard.attach('cup', (id) => taken.push(id) > 0);
  save.unclaimedData.addItem('20500', GetType.Mail);
  takeItemForOtherBoard.detach('cup');
  expect([taken, save.unclaimedData.unclaimedItemData.count]).toEqual([['20500'], 0]);
});
