/*
 * Puts small, fixed rows into the static config tables, so that tests do not depend on real game
 * data. The tables are shared by everything that imports them, so a filled table keeps its rows
 * until it is filled again.
 */
import type { BaseConfigModel, ConfigTable } from '#config/BaseConfigModel';
import {
  EntrustModel,
  LevelModel,
  LockAreaModel,
  MainboardModel,
  MergeItemModel,
  VipareaModel,
  VipsceneModel,
  WarehouseModel,
} from '#config/generated/models';

type RowClass<Row extends BaseConfigModel> = (new () => Row) & ConfigTable<Row>;

/** Replaces the rows of a table in a test. */
export function fillTable<Row extends BaseConfigModel>(Table: RowClass<Row>, rows: readonly Partial<Row>[]): void {
  Table.modelsMap.clear();
  // Real instances keep the defaults and methods of the row class for fields that a test leaves
  // out. The array is replaced, but the map is emptied and reused.
  Table.modelsArray = rows.map((fields) => Object.assign(new Table(), fields));
  // If two rows have the same id, the map keeps the last one and the array keeps both.
  for (const row of Table.modelsArray) Table.modelsMap.set(row.id, row);
}

/** Fills some tables that the save reads. Each gets a few example rows. */
export function fillSaveTables(): void {
  fillTable(MergeItemModel, [
    { id: '10001', ownchain: '20001', lv: 1 },
    { id: '10002', ownchain: '20001', lv: 2 },
    { id: '10011', ownchain: '20004', lv: 1 },
  ]);
  fillTable(MainboardModel, [
    { id: '1', item: 10001, type: 0 },
    { id: '2', item: 10002, type: 1 },
  ]);
  fillTable(WarehouseModel, [
    { id: '1', beginLock: 1, unlockType: 2 },
    { id: '2', beginLock: 0, unlockType: 2 },
    { id: '3', beginLock: 0, unlockType: 3 },
  ]);
  fillTable(EntrustModel, [{ id: '2270001' }, { id: '2270002', unlockId: '2270001' }]);
  // The row that refers to the other comes first, so the array is not in order of dependency.
  fillTable(LockAreaModel, [
    { id: '1060002', exunlockArea: '1060001' },
    { id: '1060001', exunlockArea: '0' },
  ]);
  fillTable(VipareaModel, [{ id: '1069001' }, { id: '1069002' }]);
  fillTable(VipsceneModel, [
    { id: '1090002', belongArea: 1069001, unlockType: '1090001' },
    { id: '1090001', belongArea: 1069001, unlockType: '' },
  ]);
  fillTable(LevelModel, [
    { id: '1', needxp: 3 },
    { id: '2', needxp: 8 },
  ]);
}
