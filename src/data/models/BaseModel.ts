import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';

/** Base class for models that have a copy in the key-value storage of the device. */
export abstract class BaseModel {
  get synchronizeKey(): string {
    return '';
  }

  /** Returns the text that `synchronize` stores. */
  protected abstract copyText(): string;

  fromDiskJSON(_json: Record<string, unknown>): void {}

  /**
   * Stores the copy. Returns false if the storage rejected it. Storage errors are not thrown, because the upload
   * afterwards must still run.
   */
  synchronize(): boolean {
    return this.write(this.copyText());
  }

  /**
   * Loads the copy. If its text is damaged, keeps the text under another key, starts with the default values and
   * returns false.
   */
  awakeFromDisk(): boolean {
    // Another browser tab may have written the copy since it was last read.
    PrefUtils.prefCache.delete(this.synchronizeKey);
    const text = PrefUtils.getString(this.synchronizeKey) || '{}';
    try {
      this.fromDiskJSON(JSON.parse(text));
      return true;
    } catch (error) {
      Logger.error(
        `The local copy "${this.synchronizeKey}" cannot be read; it is kept as "${this.unreadableKey}".`,
        error,
      );
      this.keep(this.unreadableKey, text);
      this.fromDiskJSON({});
      return false;
    }
  }

  delete(): void {
    PrefUtils.clearData(this.synchronizeKey);
  }

  protected get unreadableKey(): string {
    return `${this.synchronizeKey}-unreadable`;
  }

  protected write(text: string): boolean {
    return this.keep(this.synchronizeKey, text);
  }

  protected keep(key: string, text: string): boolean {
    try {
      PrefUtils.setString(key, text);
      return ports.store.hasStored?.(key) ?? true;
    } catch (error) {
      Logger.error(`The storage refused ${text.length} characters under "${key}".`, error);
      return false;
    }
  }
}
