import { list, number, type Row } from '../loadTables';
import { tables } from './world';

/** The rooms that a simulated player furnishes one after the other. */
export class House {
  room = tables.lockAreas.find(({ exunlockArea }) => exunlockArea === '0');
  /** Number of pieces of furniture bought in all rooms. */
  steps = 0;
  private built = new Set<string>();
  /**
   * The cheapest piece of furniture that the room still lacks and that is already unlocked. undefined if there is none.
   */
  next = this.findNext();

  private get left(): readonly Row<'scenes'>[] {
    return tables.scenes.filter(({ belongArea, id }) => belongArea === this.room?.id && !this.built.has(id));
  }

  private findNext(): Row<'scenes'> | undefined {
    const open = this.left.filter(({ unlockType }) => !unlockType || this.built.has(unlockType));
    return open.sort((a, b) => number(a.unlockMagicnum) - number(b.unlockMagicnum))[0];
  }

  get isFull(): boolean {
    return !this.left.length;
  }

  /** Buys a piece of furniture. Returns the id of the reward that the room's progress bar gives for it, if any. */
  build(id: string): string | undefined {
    this.built.add(id);
    this.steps++;
    this.next = this.findNext();
    const step = list(this.room?.unlockprogress).indexOf(String(this.built.size));
    return list(this.room?.unlockreward)[step];
  }

  enterNextRoom(): void {
    const before = this.room?.id;
    this.built = new Set();
    this.room = tables.lockAreas.find(({ exunlockArea }) => exunlockArea === before);
    this.next = this.findNext();
  }
}
