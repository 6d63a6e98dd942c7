import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { ports } from '#framework/ports';

/** Base of models that keep a copy of themselves in the key-value storage. */
export abstract class BaseModel {
  get synchronizeKey(): string {
    return '';
  }

  /** The text that is kept. */
  protected abstract copyText(): string;

  fromDiskJSON(_json: Record<string, unknown>): void {}

  /** Writes the copy. A full or blocked storage is logged, never thrown: the upload that follows still has to go. */
  synchronize(): boolean {
    return this.write(this.copyText());
  }

  /** Reads the copy; a text that cannot be read is put aside and the model starts from its defaults. */
  awakeFromDisk(): boolean {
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
      return ports.store.keeps?.(key) ?? true;
    } catch (error) {
      Logger.error(`The storage refused ${text.length} characters under "${key}".`, error);
      return false;
    }
  }
}
