import type { Point, Size } from '#engine/math';

const GAP = 15;
/** Number of rewards that are visible without scrolling. */
export const SHOWN_CELLS = 9;

export interface RewardGrid {
  readonly positions: readonly Point[];
  readonly height: number;
}

/** Returns the positions of the rewards below the box, in centered rows. */
export function rewardGrid(count: number, { width, height }: Size): RewardGrid {
  const columns = Math.min(3, Math.max(2, Math.ceil(count / 2)));
  const top = count > 6 ? 20 : height + 20;
  const positions = Array.from({ length: count }, (_, index) => {
    const row = Math.floor(index / columns);
    const inRow = Math.min(columns, count - row * columns);
    const column = index % columns;
    return {
      x: -(inRow * width + (inRow - 1) * GAP) / 2 + width * (column + 0.5) + column * GAP,
      y: -top - height * (row + 0.5) - row * GAP,
    };
  });
  return { positions, height: Math.abs((positions.at(-1)?.y ?? 0) - height / 2) };
}
