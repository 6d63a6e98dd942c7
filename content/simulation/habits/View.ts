import type { FullCell } from '../Board';
import type { UnfilledOrder } from '../Orders';
import type { Player } from '../Player';

/** What a simulated player knows when choosing the next action. */
export interface View {
  readonly player: Player;
  /** Cells with an item that can be moved. */
  readonly open: readonly FullCell[];
  /** Number of empty cells. */
  readonly free: number;
  /** Number of items that no order needs, by item id. */
  readonly spare: ReadonlyMap<string, number>;
  readonly lacks: readonly UnfilledOrder[];
}

/** One kind of action. Returns false if the player does not do it. */
export type Habit = (view: View) => boolean;

export const isSpare = ({ spare }: View, { item }: FullCell): boolean => (spare.get(item.id) ?? 0) > 0;
