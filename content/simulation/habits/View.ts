import type { FullCell } from '../Board';
import type { Lack } from '../Orders';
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
  readonly lacks: readonly Lack[];
}

/** Does one thing, if there is reason for it. */
export type Habit = (view: View) => boolean;

export const isSpare = ({ spare }: View, { thing }: FullCell): boolean => (spare.get(thing.id) ?? 0) > 0;
