import type { TextStorage } from '../StoredTexts';
import type { TextCopies, TextCopy } from './TextCopies';

/*
 * Start of the keys of marks and notes. The keys don't start with the game's prefix, because `keys` returns only texts.
 */
/** The mark of a text contains the time of its last change. */
const MARK = 'written.';
/** The note exists if the game was opened without copies after the last visit with copies. */
const NOTE = 'uncopied.';

/**
 * The browser's `localStorage`, with copies in case the browser is killed before it has written everything to the disk.
 * `prefix` keeps the game's keys apart from those of other pages at the same address.
 */
export class PageStorage implements TextStorage {
  /** The latest time in the copies that existed when the page was opened. 0 without copies. */
  private readonly lastCopyTime: number;

  constructor(
    private readonly prefix: string,
    private readonly copies?: TextCopies,
  ) {
    this.lastCopyTime = Math.max(0, ...(copies?.found ?? []).map(({ time }) => time));
    if (copies) copies.isLatest = ({ key, time }) => time >= this.markedTime(key);
  }

  /**
   * Returns the changes that the browser has lost. Returns none if the game was opened without copies since then, because
   * texts from before and after would not fit together.
   */
  open(): readonly TextCopy[] {
    const note = NOTE + this.prefix;
    const found = this.copies?.found;
    if (!found) {
      localStorage.setItem(note, '');
      return [];
    }
    if (localStorage.getItem(note) === null) return found.filter(({ key, time }) => time > this.markedTime(key));
    for (const key of new Set([...this.keys(), ...found.map((copy) => copy.key)])) this.copy(key, this.read(key));
    localStorage.removeItem(note);
    return [];
  }

  read(key: string): string | null {
    return localStorage.getItem(this.prefix + key);
  }

  write(key: string, text: string): void {
    // Does not write a text again that is already stored, because this would fail if the disk is full.
    if (text === this.read(key)) return;
    localStorage.setItem(this.prefix + key, text);
    this.copy(key, text);
  }

  remove(key: string): void {
    localStorage.removeItem(this.prefix + key);
    this.copy(key, null);
  }

  keys(): readonly string[] {
    return Object.keys(localStorage)
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length));
  }

  isRefused(key: string): boolean {
    return this.copies?.isRefused(key) ?? false;
  }

  private copy(key: string, text: string | null): void {
    if (!this.copies) return;
    // The current time may be too low, because the player can set back the clock.
    const time = Math.max(Date.now(), this.lastCopyTime + 1, this.markedTime(key) + 1);
    // Written first, because a full storage can refuse the mark.
    this.copies.write({ key, text: text ?? undefined, time });
    localStorage.setItem(MARK + this.prefix + key, `${time}`);
  }

  private markedTime(key: string): number {
    return Number(localStorage.getItem(MARK + this.prefix + key));
  }
}
