import { Logger } from '#framework/Logger';
import { ports } from '#framework/ports';
import { TipsManager } from '#framework/views/TipsManager';

/** Seconds between two looks for changes: what a page that dies takes with it. */
const WRITE_INTERVAL_SECONDS = 4;

/**
 * Sees to it that changes lie on this device soon, whatever becomes of the page. While the device has no room, the
 * server's save is the only one: changes go there instead, and the player hears of it once. PlayerManager owns it.
 */
export class LocalSaveWriter {
  isFull = false;
  private isPlayerInformed = false;
  private stopWatching = (): void => {};

  constructor(
    /** Writes what has changed; false when there was no room for it. */
    private readonly write: () => boolean,
    private readonly requestUpload: () => void,
    /** The player would find what the server keeps. */
    private readonly canRestoreFromServer: () => boolean = () => true,
  ) {}

  start(): void {
    this.stopWatching = ports.clock.after(WRITE_INTERVAL_SECONDS * 1000, () => {
      if (this.isFull) this.requestUpload();
      else this.recordResult(this.write());
      this.start();
    });
  }

  stop(): void {
    this.stopWatching();
  }

  /** How the last writing ended. */
  recordResult(isKept: boolean): void {
    const isNews = !isKept && !this.isFull;
    this.isFull = !isKept;
    if (!isNews) return;
    Logger.warn('This device has no room for the save; the server keeps it alone.');
    if (this.isPlayerInformed || !this.canRestoreFromServer()) return;
    this.isPlayerInformed = true;
    TipsManager.instance?.show('tishi_storage_full');
  }
}
