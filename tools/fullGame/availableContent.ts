/*
 * Summarises the current state of the game as lists of short strings that a test can compare, and
 * prepares a worn producer in the warehouse. The summary reads the live managers and controllers,
 * so the game must be running. If one of them is absent, its list is empty.
 */
import { BaseActivityController } from '#activity/BaseActivityController';
import * as columns from '#activity/entrances/columns';
import { EntranceButtonFactory } from '#activity/entrances/EntranceButtonFactory';
import { newItem } from '#board/items/newItem';
import { ProduceItem } from '#board/items/ProduceItem';
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';

const COUNTDOWN_STEP_MINUTES = 10;

/**
 * Returns what the game offers the player now: events, entrances, types of orders, and unclaimed rewards of the league.
 */
export function readAvailableContent(): Readonly<Record<string, readonly string[]>> {
  const runs = Entry.getManager('ActivityManager')?.getAllActivities() ?? [];
  const rules = Entry.instance?.controllers.filter((each) => each instanceof BaseActivityController) ?? [];
  const orders = Entry.getManager('TaskManager')?.getAllDoingTasks(BoardType.MAIN) ?? [];
  // `playable` and `orders` are sorted, so their order says nothing about the game. The other
  // lists keep the order of their source.
  return {
    runs: runs.map((run) => `${run.id}${run.isOnline() ? ' shows' : ''}${run.isOpenCanPlay() ? ' plays' : ''}`),
    playable: rules
      .filter((each) => each.isPlayable && each.isRecordOfRun)
      .map((each) => each.constructor.name)
      .sort(),
    entrances: Object.entries(columns).flatMap(([column, rows]) => rows.flatMap((row) => entrance(column, row))),
    prizes: (Entry.getController('TabRankRewardViewController')?.rankBalance ?? []).map(({ sRecordId }) => sRecordId),
    orders: [...new Set(orders.map(({ taskType }) => String(taskType)))].sort(),
  };
}

/**
 * Puts a producer into the warehouse. The producer has already been refilled three times today, so its next refill
 * takes longer.
 */
export function storeUsedProducer(): void {
  const save = PlayerManager.instance?.userData;
  const producer = save?.boardData?.gameBoard.boardGrids.find(({ item }) => item instanceof ProduceItem)?.item;
  const [slot] = save?.unclaimedData.wareHouseDatas ?? [];
  // Creates a second item with the same id, so the producer on the board stays unchanged.
  const tired = newItem(producer?.itemId);
  if (!(tired instanceof ProduceItem) || !slot)
    throw new Error('The board needs a producer, and the warehouse a slot.');
  tired.recoverTimes = 3;
  // Overwrites the first slot, whatever it held before.
  slot.itemData = tired;
}

function entrance(column: string, row: Parameters<typeof EntranceButtonFactory.getEntranceBtnData>[0]): string[] {
  const button = EntranceButtonFactory.getEntranceBtnData(row);
  // The empty array makes `flatMap` leave out a hidden entrance.
  if (!button?.canShow()) return [];
  const sign = button.showOpenSoonLabel() ? 'soon' : button.showOverLabel() ? 'over' : 'open';
  // Uses the end time and not the remaining time, which would differ at each reading. The result
  // counts steps of 600 seconds: sums of 6000 and 6290 both give 10, while 6300 gives 11.
  const ends = Math.round((TickManager.timestamp + button.getCountDownInterval()) / (COUNTDOWN_STEP_MINUTES * 60));
  return [`${column} ${row?.clientActivityType ?? row?.clientButtonType} ${sign} ${ends}`];
}
