import { createHash, randomUUID } from 'node:crypto';
import { mkdir, readdir, readFile, rename, rm, stat, utimes, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';

export type Files = { readonly [name: string]: Buffer };

const KEPT_DAYS = 14;
const DAY = 86_400_000;

export const md5 = (...parts: readonly (string | Uint8Array)[]): string => {
  const hash = createHash('md5');
  for (const part of parts) hash.update(part);
  return hash.digest('hex');
};

/** Stores the files that a build step has created. They are found by a hash of everything that the step has used. */
export class Cache {
  /** Number of results that were not in the cache. */
  created = 0;
  requests = 0;
  finished = 0;

  constructor(private readonly folder: string) {}

  /**
   * Returns the files of a build step from the cache, or calls `make` to create them. `key` must contain everything
   * that influences the files: inputs, settings, and a hash of the code.
   */
  async files(step: string, key: readonly unknown[], make: () => Promise<Files>): Promise<Files> {
    this.requests++;
    const files = await this.findOrMake(step, key, make);
    this.finished++;
    return files;
  }

  private async findOrMake(step: string, key: readonly unknown[], make: () => Promise<Files>): Promise<Files> {
    const place = join(this.folder, step, md5(JSON.stringify(key)));
    const found = await this.read(place);
    if (found) return found;
    const files = await make();
    this.created++;
    const draft = `${place}.${randomUUID().slice(0, 8)}`;
    await mkdir(draft, { recursive: true });
    await Promise.all(Object.entries(files).map(([name, content]) => writeFile(join(draft, name), content)));
    // Another build may have stored the same result in the meantime.
    await rename(draft, place).catch(() => rm(draft, { recursive: true, force: true }));
    return files;
  }

  /** Like `files`, but for a step that creates only one file. */
  async file(step: string, key: readonly unknown[], make: () => Promise<Buffer>): Promise<Buffer> {
    const { result } = await this.files(step, key, async () => ({ result: await make() }));
    if (!result) throw new Error(`The cache has no file for a step of "${step}". Delete ${this.folder}.`);
    return result;
  }

  /** Deletes results that no build has used for two weeks. */
  async prune(now = Date.now()): Promise<void> {
    for (const step of await readdir(this.folder).catch(() => [])) {
      for (const name of await readdir(join(this.folder, step))) {
        const place = join(this.folder, step, name);
        // Another build may have renamed or deleted this folder in the meantime.
        const { mtimeMs = now } = (await stat(place).catch(() => undefined)) ?? {};
        if (now - mtimeMs > KEPT_DAYS * DAY) await rm(place, { recursive: true, force: true });
      }
    }
  }

  private async read(place: string): Promise<Files | undefined> {
    const names = await readdir(place).catch(() => undefined);
    if (!names) return undefined;
    const contents = await Promise.all(names.map(async (name) => [name, await readFile(join(place, name))] as const));
    const now = new Date();
    await utimes(place, now, now);
    return Object.fromEntries(contents);
  }
}

/** Returns a hash of source files. Use it in cache keys, so that changed code creates new results. */
export async function codeOf(base: string, ...files: readonly string[]): Promise<string> {
  const texts = await Promise.all(files.map((file) => readFile(new URL(file, base))));
  return md5(...texts);
}

/** Writes a file only if its content has changed, because watchers react to every write. */
export async function writeIfChanged(path: string, content: string): Promise<boolean> {
  if ((await readFile(path, 'utf8').catch(() => undefined)) === content) return false;
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
  return true;
}
