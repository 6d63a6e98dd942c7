/*
 * Adapts a host's callback-style file functions to the promises of `FileOperation`. Paths go to
 * the host unchanged, so a caller first builds the path of a writable file with
 * `filePathInWritableDirectory`. Writing, reading and deleting share `toPromise`, which turns the
 * host's error argument into a rejection.
 */
import { PromiseError } from '../async/PromiseError';
import type { FileOperation } from './FileOperation';

/** The file system of a mini game. Each function calls `done` when it has finished. */
export interface MiniGameFileSystem {
  readonly userDataPath: string;
  writeFile(path: string, text: string, encoding: 'utf-8', done: (error: unknown) => void): void;
  readText(path: string, done: (error: unknown, text: string) => void): void;
  deleteFile(path: string, done: (error: unknown) => void): void;
  exists(path: string, done: (exists: boolean) => void): void;
}

export class MiniGameFileOperation implements FileOperation {
  constructor(private readonly host: MiniGameFileSystem) {}

  get writeDirectory(): string {
    return this.host.userDataPath;
  }

  filePathInWritableDirectory(name: string): string {
    return `${this.writeDirectory}/${name}`;
  }

  writeFileText(path: string, text: string): Promise<void> {
    return toPromise((done) => this.host.writeFile(path, text, 'utf-8', done));
  }

  readFileText(path: string): Promise<string> {
    return toPromise((done) => this.host.readText(path, done));
  }

  deleteFile(path: string): Promise<void> {
    return toPromise((done) => this.host.deleteFile(path, done));
  }

  /**
   * The host's callback has no error argument here, so `resolve` itself can serve as the callback
   * and `toPromise` is not needed.
   */
  fileExsits(path: string): Promise<boolean> {
    return new Promise((resolve) => this.host.exists(path, resolve));
  }
}

/**
 * Any truthy `error` rejects as a `PromiseError`, otherwise the result is passed on. For calls
 * without a result, `T` is void and the promise resolves with undefined.
 */
function toPromise<T = void>(call: (done: (error: unknown, result?: T) => void) => void): Promise<T> {
  return new Promise((resolve, reject) => {
    call((error, result) => (error ? reject(PromiseError.from(error)) : resolve(result as T)));
  });
}
