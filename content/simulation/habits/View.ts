import type { FullCell } from '../Board';
import type { UnfilledOrder } from '../Orders';
import type { Player } from '../Player';

/** What a player sees as he thinks of the next thing to do. */
export interface View {
  readonly player: Player;
  /** Cells whose things can be moved. */
  readonly open: readonly FullCell[];
  /** How many cells are free. */
  readonly free: number;
  /** Things that no order needs. */
  readonly spare: ReadonlyMap<string, number>;
  readonly lacks: readonly UnfilledOrder[];
}

/** Does one thing, if there is reason for it. */
export type Habit = (view: View) => boolean;

export const isSpare = ({ spare }: View, { item }: FullCell): boolean => (spare.get(item.id) ?? 0) > 0;
