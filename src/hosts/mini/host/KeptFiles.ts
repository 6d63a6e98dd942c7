import type { DownloadCache } from '#framework/ports';
import { watchFile } from '#hosts/web/silence';
import type { Machine, RuntimeFiles } from './Machine';

/** The folder of one version of a bundle: what lies in it never changes. */
const VERSIONED = /\/(\w+_[0-9a-f]{8,})\/([^?#]+)$/;
const FULL = /storage limit|exceeded the maximum|no space|storage is full/i;

function nameOf(url: string): string | undefined {
  const [, bundle, file] = VERSIONED.exec(url) ?? [];
  return file && `${bundle}~${file.replaceAll('/', '~')}`;
}

/** What a mini-game has downloaded stays on the phone. Where the runtime has no files, everything comes anew. */
export class KeptFiles implements DownloadCache {
  onFull: (() => void) | undefined;
  private readonly names = new Set<string>();
  private readonly coming = new Map<string, Promise<string | undefined>>();
  private readonly room: RuntimeFiles | undefined;
  private readonly folder: string;

  constructor(private readonly machine: Machine) {
    const place = machine.env?.USER_DATA_PATH;
    this.folder = `${place}/kept/`;
    if (!place || !machine.downloadFile) return;
    this.room = machine.getFileSystemManager?.();
    for (const name of attempt(() => this.room?.readdirSync(this.folder)) ?? []) this.names.add(name);
    if (this.names.size === 0) attempt(() => this.room?.mkdirSync(this.folder, true));
  }

  /** The file on the phone, downloaded first if need be; nothing when it can't be kept. */
  async keep(url: string): Promise<string | undefined> {
    const name = nameOf(url);
    if (!this.room || !name) return undefined;
    if (this.names.has(name)) return this.folder + name;
    const coming = this.coming.get(name) ?? this.download(this.room, url, name);
    this.coming.set(name, coming);
    return coming.finally(() => this.coming.delete(name));
  }

  /** Nothing when the file is gone or damaged: it will come anew. */
  read(path: string): Promise<Uint8Array | undefined> {
    return new Promise((resolve) => {
      const fail = () => {
        this.remove(path);
        resolve(undefined);
      };
      this.room?.readFile({ filePath: path, success: ({ data }) => resolve(new Uint8Array(data)), fail });
    });
  }

  /** Its content is damaged. */
  discard(url: string): void {
    const name = nameOf(url);
    if (name) this.remove(this.folder + name);
  }

  files(): readonly { readonly path: string; readonly bundle: string }[] {
    return [...this.names].map((name) => ({ path: this.folder + name, bundle: name.replace(/~.*/, '') }));
  }

  remove(path: string): void {
    this.names.delete(path.slice(this.folder.length));
    attempt(() => this.room?.unlinkSync(path));
  }

  clear(): void {
    for (const { path } of this.files()) this.remove(path);
  }

  clearLeastUsed(): void {
    const lastUse = (path: string) => attempt(() => this.room?.statSync(path).lastAccessedTime) ?? 0;
    const byUse = this.files().map(({ path }) => ({ path, time: lastUse(path) }));
    byUse.sort((a, b) => a.time - b.time);
    for (const { path } of byUse.slice(0, Math.ceil(byUse.length / 3))) this.remove(path);
  }

  private download(room: RuntimeFiles, url: string, name: string): Promise<string | undefined> {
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
        success: ({ statusCode, tempFilePath }) =>
          end(statusCode === 200 && tempFilePath ? this.settle(room, name, tempFilePath) : undefined),
        fail: ({ errMsg }) => {
          this.listen(errMsg);
          end();
        },
      });
      if (download?.onProgressUpdate) download.onProgressUpdate(watch.heard);
      // The runtime's own limit of time has to do.
      else watch.end();
    });
  }

  /** What finds no room still serves this run. */
  private settle(room: RuntimeFiles, name: string, passing: string): string {
    try {
      room.saveFileSync(passing, this.folder + name);
      this.names.add(name);
      return this.folder + name;
    } catch (error) {
      this.listen(error instanceof Error ? error.message : (error as { errMsg?: string } | undefined)?.errMsg);
      return passing;
    }
  }

  private listen(complaint = ''): void {
    if (FULL.test(complaint)) this.onFull?.();
  }
}

/** These calls throw where a file is missing, which is no fault here. */
function attempt<Result>(call: () => Result): Result | undefined {
  try {
    return call();
  } catch {
    return undefined;
  }
}
