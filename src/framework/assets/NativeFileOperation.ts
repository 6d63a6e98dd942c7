/*
 * Offers the synchronous file functions of a native host as the promises of `FileOperation`. The
 * host reports a failed write or removal by returning false, which becomes a rejection with
 * `PromiseError.empty`.
 */
import { PromiseError } from '../async/PromiseError';
import type { FileOperation } from './FileOperation';

export interface NativeFileUtils {
  getWritablePath(): string;
  writeStringToFile(text: string, path: string): boolean;
  getStringFromFile(path: string): string;
  removeFile(path: string): boolean;
  isFileExist(path: string): boolean;
}

export class NativeFileOperation implements FileOperation {
  constructor(private readonly host: NativeFileUtils) {}

  filePathInWritableDirectory(name: string): string {
    return `${this.host.getWritablePath()}/${name}`;
  }

  /**
   * Since the method is async, the throw reaches the caller as a rejected promise, not as a
   * synchronous exception. The host takes the text first and the path second.
   */
  async writeFileText(path: string, text: string): Promise<void> {
    if (!this.host.writeStringToFile(text, path)) throw PromiseError.empty;
  }

  async readFileText(path: string): Promise<string> {
    return this.host.getStringFromFile(path);
  }

  async deleteFile(path: string): Promise<void> {
    if (!this.host.removeFile(path)) throw PromiseError.empty;
  }

  async fileExsits(path: string): Promise<boolean> {
    return this.host.isFileExist(path);
  }
}
