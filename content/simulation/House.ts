import { list, number, type Row } from '../loadTables';
import { tables } from './world';

/** The rooms of a simulated player, one after the other. */
export class House {
  room = tables.lockAreas.find(({ exunlockArea }) => exunlockArea === '0');
  /** Built in all rooms. */
  steps = 0;
  private built = new Set<string>();

  private get left(): readonly Row<'scenes'>[] {
    return tables.scenes.filter(({ belongArea, id }) => belongArea === this.room?.id && !this.built.has(id));
  }

  /** The cheapest thing that can be built now. */
  get next(): Row<'scenes'> | undefined {
    const open = this.left.filter(({ unlockType }) => !unlockType || this.built.has(unlockType));
    return open.sort((a, b) => number(a.unlockMagicnum) - number(b.unlockMagicnum))[0];
  }

  get isFull(): boolean {
    return !this.left.length;
  }

  /** Tells what the bar above the room pays for it. */
  build(id: string): string | undefined {
    this.built.add(id);
    this.steps++;
    const step = list(this.room?.unlockprogress).indexOf(String(this.built.size));
    return list(this.room?.unlockreward)[step];
  }

  /** To the room behind this one. */
  enterNextRoom(): void {
    const before = this.room?.id;
    this.built = new Set();
    this.room = tables.lockAreas.find(({ exunlockArea }) => exunlockArea === before);
  }
}
