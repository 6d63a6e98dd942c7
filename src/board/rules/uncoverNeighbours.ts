import type { GameBoard } from '../grid/GameBoard';
import type { GameBoardGrid } from '../grid/GameBoardGrid';

const NEIGHBOUR_OFFSETS = [
  { x: 1, y: 0 },
  { x: -1, y: 0 },
  { x: 0, y: 1 },
  { x: 0, y: -1 },
];

/** Opens the boxes on the four sides of a merged or unlocked item. Their items are then visible under ice. */
export function uncoverNeighbours(board: GameBoard, { vector }: GameBoardGrid): readonly GameBoardGrid[] {
  const found = NEIGHBOUR_OFFSETS.flatMap(({ x, y }) => {
    const grid = board.gridAt({ x: vector.x + x, y: vector.y + y });
    return grid?.isItemValid && grid.item?.isInvisible ? [grid] : [];
  });
  for (const { item } of found) item?.transformToSealed();
  return found;
}
