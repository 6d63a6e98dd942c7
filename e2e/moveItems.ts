import assert from 'node:assert/strict';
import { BURST_BUBBLE_ITEM_ID } from '#board/items/ItemDefine';
import { readTables } from '#content/loadTables';
import { pickProgress } from './Newcomer';
import type { Player, State } from './Player';
import { ReturningPlayer } from './ReturningPlayer';

const [COLUMNS, ROWS] = [7, 9];

const mergingItems = new Set(readTables().mergeItems.flatMap(({ id, mergeTarget }) => (mergeTarget ? [id] : [])));

/**
 * Returns what must be the same after a restart. Without the items that burst bubbles become, because a bubble can burst
 * while the game is closed.
 */
export function pickKeptProgress(state: State) {
  const board = Object.entries(state.board).filter(([, item]) => item !== BURST_BUBBLE_ITEM_ID);
  return { ...pickProgress(state), board: Object.fromEntries(board), diamonds: state.diamonds };
}

/**
 * Closes all windows, opens the board, and moves items there for some seconds. Merges two equal items whenever there are
 * any.
 */
export async function moveItems(player: Player, seconds: number, onMove = async () => {}): Promise<void> {
  const bot = new ReturningPlayer(
    player,
    async () => {},
    () => false,
  );
  await bot.closeAll();
  await player.tap('item_board');
  await player.waitFor('game_board');
  await player.settle();
  const end = Date.now() + seconds * 1000;
  for (let count = 0; Date.now() < end; count++) {
    const [from = [0, 0], to = [0, 0]] = nextMove(await player.state(), count).map(
      (cell) => cell.split(',').map(Number) as [number, number],
    );
    await player.dragCell(from, to);
    await onMove();
  }
}

/** Returns the cells of two equal items, or an item and a free cell. `count` is the number of earlier moves. */
function nextMove({ board }: State, count: number): readonly string[] {
  const items = Object.keys(board).filter((cell) => mergingItems.has(board[cell] ?? ''));
  for (const cell of items) {
    const other = items.find((each) => each !== cell && board[each] === board[cell]);
    if (other) return [cell, other];
  }
  const cells = Array.from({ length: COLUMNS * ROWS }, (_, i) => `${i % COLUMNS},${Math.floor(i / COLUMNS)}`);
  const freeCells = cells.filter((cell) => !board[cell]);
  return [items, freeCells].map((each) => each[count % each.length] ?? assert.fail('No item can move.'));
}
