import type { TextStorage } from '../StoredTexts';
import type { TextCopies, TextCopy } from './TextCopies';

/**
 * Start of the keys of marks. The mark of a text contains the time and the digest of its last write. The keys don't start
 * with the game's prefix, because a version without copies would delete the marks together with the texts.
 */
const MARK = 'written.';

/** Returns a number that is different for nearly all texts, and 0 for an empty or missing one. */
function digestOf(text: string | null | undefined): number {
  let digest = 0;
  for (let i = 0; text && i < text.length; i++) digest = (Math.imul(digest, 31) + text.charCodeAt(i)) | 0;
  return digest;
}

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
  }

  read(key: string): string | null {
    return localStorage.getItem(this.prefix + key);
  }

  write(key: string, text: string): void {
    localStorage.setItem(this.prefix + key, text);
    this.copy(key, text);
  }

  remove(key: string): void {
    localStorage.removeItem(this.prefix + key);
    this.copy(key, undefined);
  }

  keys(): readonly string[] {
    return Object.keys(localStorage)
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length));
  }

  /**
   * Returns the changes that the browser has lost. Returns none if the game was played without copies since then, because
   * texts from before and after would not fit together.
   */
  lostChanges(): readonly TextCopy[] {
    const newer = (this.copies?.found ?? []).filter(({ key, time }) => time > this.mark(key).time);
    // A page without copies writes texts, but no marks.
    if (newer.every(({ key }) => digestOf(this.read(key)) === this.mark(key).digest)) return newer;
    for (const { key } of newer) this.copy(key, this.read(key) ?? undefined);
    return [];
  }

  private copy(key: string, text: string | undefined): void {
    if (!this.copies) return;
    // The current time may be too low, because the player can set back the clock.
    const time = Math.max(Date.now(), this.lastCopyTime + 1, this.mark(key).time + 1);
    // Written first, because a full storage can refuse the mark.
    this.copies.write({ key, text, time });
    localStorage.setItem(MARK + this.prefix + key, `${time}:${digestOf(text)}`);
  }

  private mark(key: string): { readonly time: number; readonly digest: number } {
    const [time = 0, digest = 0] = (localStorage.getItem(MARK + this.prefix + key) ?? '').split(':').map(Number);
    return { time, digest };
  }
}
