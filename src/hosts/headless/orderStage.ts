/*
 * Prepares a save, config tables and managers for code that works with orders. The handlers are
 * imported only for their side effects. `stageWithOrders` fills the tables before it adds the
 * managers, and `orderRows` fills the table of main orders separately.
 */
import { MainTaskModel, MergeItemModel, PackModel, SmartTaskModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { Stage } from './Stage';
import '#tasks/handlers/MainTaskHandler';
import '#tasks/handlers/RandomLowlyTaskHandler';
import '#tasks/handlers/SmartTaskHandler';
import '#tasks/handlers/SublineTaskHandler';
import { TaskManager } from '#tasks/TaskManager';

/**
 * The position gives the level in `stageWithOrders`: "10001" has level 1, "10004" has level 4.
 */
export const LINE = ['10001', '10002', '10003', '10004'];

/** Fills the table `mainTasks`. Missing columns get default values. */
export const orderRows = (rows: readonly Partial<MainTaskModel>[]): void =>
  fillTable(
    MainTaskModel,
    rows.map((row) => ({ taskType: 1, taskItems: ['10001'], rewardMagicnum: 3, Levelunlockid: 1, ...row })),
  );

/** Creates a stage with a save and a `TaskManager` that has no orders yet. */
export function stageWithOrders(packs: Readonly<Record<string, number>> = {}): { stage: Stage; orders: TaskManager } {
  const stage = new Stage();
  fillSaveTables();
  fillTable(
    MergeItemModel,
    LINE.map((id, index) => ({ id, ownchain: '20001', lv: index + 1 })),
  );
  fillTable(SmartTaskModel, []);
  // An entry for 30044 in `packs` replaces the default price of 4. Other entries are added to it.
  fillTable(
    PackModel,
    Object.entries({ 30044: 4, ...packs }).map(([id, unlockprice]) => ({ id, unlockprice })),
  );
  stage.entry.addManager(PlayerManager);
  return { stage, orders: stage.entry.addManager(TaskManager) };
}
