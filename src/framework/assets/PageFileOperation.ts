/*
 * Implements `FileOperation` for a page by sending each read to one of two sources. The prefix of
 * the path decides: paths made by `filePathInWritableDirectory` are read from the store, all
 * others from the build.
 */
import { PromiseError } from '../async/PromiseError';
import { ports } from '../host/ports';
import type { FileOperation } from './FileOperation';

const WRITABLE_PREFIX = 'file:';

/** Reads files that belong to the build with `ports.text`. Keeps written files in `ports.store`. */
export class PageFileOperation implements FileOperation {
  filePathInWritableDirectory(name: string): string {
    return WRITABLE_PREFIX + name;
  }

  async writeFileText(path: string, text: string): Promise<void> {
    ports.store.set(path, text);
  }

  async readFileText(path: string): Promise<string> {
    if (!path.startsWith(WRITABLE_PREFIX)) return ports.text(path);
    // Compares with undefined because a stored empty text is a file too, and must not be reported
    // as missing.
    const text = ports.store.get(path);
    if (text === undefined) throw PromiseError.errorWith(`There is no file "${path}".`);
    return text;
  }

  async deleteFile(path: string): Promise<void> {
    ports.store.remove(path);
  }

  async fileExsits(path: string): Promise<boolean> {
    return ports.store.get(path) !== undefined;
  }
}
