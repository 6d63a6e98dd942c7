import type { DownloadCache } from '#framework/host/ports';
import { watchFile } from '#hosts/web/silence';
import type { Machine, RuntimeFiles } from './Machine';

/** Matches the folder of one version of a bundle, and the file in it. Such files never change. */
const VERSIONED_FILE = /\/(\w+_[0-9a-f]{8,})\/([^?#]+)$/;
const STORAGE_FULL = /storage limit|size limit exceeded|exceeded the maximum|no space|storage is full/i;

function nameOf(url: string): string | undefined {
  const [, bundle, file] = VERSIONED_FILE.exec(url) ?? [];
  return file && `${bundle}~${file.replaceAll('/', '~')}`;
}

/** Stores files of bundles on the phone. If the runtime lacks the calls for that, each start downloads them again. */
export class StoredFiles implements DownloadCache {
  onFull: (() => void) | undefined;
  private names = new Set<string>();
  private readonly downloads = new Map<string, Promise<string | undefined>>();
  private readonly fileSystem: RuntimeFiles | undefined;
  private readonly folder: string;

  constructor(private readonly machine: Machine) {
    const dataPath = machine.env?.USER_DATA_PATH;
    this.folder = `${dataPath}/kept/`;
    if (!dataPath || !machine.downloadFile) return;
    this.fileSystem = machine.getFileSystemManager?.();
    this.openFolder();
  }

  openFolder(): void {
    // If the runtime cannot list the folder, only the files of this start are known.
    const list = () => this.fileSystem?.readdirSync(this.folder) ?? this.names;
    this.names = new Set(ignoreErrors(list));
    if (this.names.size === 0) ignoreErrors(() => this.fileSystem?.mkdirSync(this.folder, true));
  }

  /** Returns the path of the file on the phone, and downloads it first if needed. undefined if that is impossible. */
  async loadFile(url: string): Promise<string | undefined> {
    const name = nameOf(url);
    if (!this.fileSystem || !name) return undefined;
    if (this.names.has(name)) return this.folder + name;
    const download = this.downloads.get(name) ?? this.downloadAndSave(this.fileSystem, url, name);
    this.downloads.set(name, download);
    return download.finally(() => this.downloads.delete(name));
  }

  /** Returns the content of a stored file. If the file cannot be read, deletes it and returns undefined. */
  read(path: string): Promise<Uint8Array | undefined> {
    return new Promise((resolve) => {
      const fail = () => {
        this.remove(path);
        resolve(undefined);
      };
      this.fileSystem?.readFile({ filePath: path, success: ({ data }) => resolve(new Uint8Array(data)), fail });
    });
  }

  /** Deletes the stored file of this address, because its content is damaged. */
  discard(url: string): void {
    const name = nameOf(url);
    if (name) this.remove(this.folder + name);
  }

  files(): readonly { readonly path: string; readonly bundle: string }[] {
    return [...this.names].map((name) => ({ path: this.folder + name, bundle: name.replace(/~.*/, '') }));
  }

  remove(path: string): void {
    this.names.delete(path.slice(this.folder.length));
    ignoreErrors(() => this.fileSystem?.unlinkSync(path));
  }

  clear(): void {
    for (const { path } of this.files()) this.remove(path);
  }

  clearLeastUsed(): void {
    const lastUse = (path: string) => ignoreErrors(() => this.fileSystem?.statSync(path).lastAccessedTime) ?? 0;
    const byUse = this.files().map(({ path }) => ({ path, time: lastUse(path) }));
    byUse.sort((a, b) => a.time - b.time);
    for (const { path } of byUse.slice(0, Math.ceil(byUse.length / 3))) this.remove(path);
  }

  /** Downloads a file. Returns its temporary path, which works until the game ends. undefined if the download fails. */
  async download(url: string): Promise<string | undefined> {
    if (!this.machine.downloadFile) return undefined;
    return new Promise((resolve) => {
      const end = (path?: string) => {
        watch.end();
        resolve(path);
      };
      const watch = watchFile(() => {
        download?.abort?.();
        end();
      });
      const download = this.machine.downloadFile?.({
        url,
        success: ({ statusCode, tempFilePath }) => end(statusCode === 200 ? tempFilePath : undefined),
        fail: (error) => {
          this.checkFull(typeof error === 'string' ? error : error.errMsg);
          end();
        },
      });
      if (download?.onProgressUpdate) download.onProgressUpdate(watch.reportProgress);
      // Without progress events, only the runtime's own timeout can cancel the download.
      else watch.end();
    });
  }

  private async downloadAndSave(fileSystem: RuntimeFiles, url: string, name: string): Promise<string | undefined> {
    const temporaryPath = await this.download(url);
    return temporaryPath && this.save(fileSystem, name, temporaryPath);
  }

  /** Stores a downloaded file. If that fails, returns its temporary path, which works until the game ends. */
  private save(fileSystem: RuntimeFiles, name: string, temporaryPath: string): string {
    try {
      fileSystem.saveFileSync(temporaryPath, this.folder + name);
      this.names.add(name);
      return this.folder + name;
    } catch (error) {
      this.checkFull(error instanceof Error ? error.message : (error as { errMsg?: string } | undefined)?.errMsg);
      return temporaryPath;
    }
  }

  private checkFull(errorText = ''): void {
    if (STORAGE_FULL.test(errorText)) this.onFull?.();
  }
}

/** Returns undefined if `call` throws, as it does for missing files. */
function ignoreErrors<Result>(call: () => Result): Result | undefined {
  try {
    return call();
  } catch {
    return undefined;
  }
}
