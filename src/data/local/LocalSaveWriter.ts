import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { TipsManager } from '#framework/views/TipsManager';

const WRITE_INTERVAL_SECONDS = 4;

/** Writes changes to the local save every few seconds. If the storage is full, it requests uploads instead. */
export class LocalSaveWriter {
  isFull = false;
  private isPlayerInformed = false;
  private cancelNextWrite = (): void => {};

  constructor(
    /** Writes what has changed. Returns false if the storage is full. */
    private readonly write: () => boolean,
    /** Uploads what has changed. */
    private readonly requestUpload: () => void,
    /** True if the player can get the server save after a restart. */
    private readonly canRestoreFromServer: () => boolean = () => true,
  ) {}

  start(): void {
    this.cancelNextWrite = ports.clock.after(WRITE_INTERVAL_SECONDS * 1000, () => {
      if (this.isFull) this.requestUpload();
      else this.recordResult(this.write());
      this.start();
    });
  }

  stop(): void {
    this.cancelNextWrite();
  }

  /** Handles the result of a write. `isStored` is false if the storage has rejected the save. */
  recordResult(isStored: boolean): void {
    const isNewlyFull = !isStored && !this.isFull;
    this.isFull = !isStored;
    if (!isNewlyFull) return;
    Logger.warn('The storage of this device is full. The latest save is only on the server.');
    if (this.isPlayerInformed || !this.canRestoreFromServer()) return;
    this.isPlayerInformed = true;
    TipsManager.instance?.show('tishi_storage_full');
  }
}
