import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import { TipsManager } from '#framework/views/TipsManager';

/** Seconds between two looks for changes. */
const EVERY = 3;

/**
 * Watches whether this device still keeps its copy of the save. While it does not, the server's is the only one: changes
 * go there soon instead of with the next save point, and the player hears of it once. PlayerManager owns it.
 */
export class FullStorage {
  isFull = false;
  private hasTold = false;
  private stopWatching = (): void => {};

  constructor(private readonly askForSave: () => void) {}

  take(isKept: boolean): void {
    const isNews = !isKept && !this.isFull;
    this.isFull = !isKept;
    if (!isNews) return;
    Logger.warn('This device has no room for the save; the server keeps it alone.');
    this.watch();
    if (this.hasTold) return;
    this.hasTold = true;
    TipsManager.instance?.show('tishi_storage_full');
  }

  private watch(): void {
    this.stopWatching();
    this.stopWatching = ports.clock.after(EVERY * 1000, () => {
      if (!this.isFull) return;
      this.askForSave();
      this.watch();
    });
  }
}
