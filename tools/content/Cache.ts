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

/** Remembers the files that a step made, by everything that went into them; the content build owns it. */
export class Cache {
  /** How often something had to be made. */
  created = 0;
  requests = 0;
  finished = 0;

  constructor(private readonly folder: string) {}

  /** `key` must hold all that decides the result: inputs, settings, and the code's version. */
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
    // Another build may have been faster with the same result.
    await rename(draft, place).catch(() => rm(draft, { recursive: true, force: true }));
    return files;
  }

  /** One file only. */
  async file(step: string, key: readonly unknown[], make: () => Promise<Buffer>): Promise<Buffer> {
    const { result } = await this.files(step, key, async () => ({ result: await make() }));
    if (!result) throw new Error(`The cache holds nothing for a step of "${step}"; delete ${this.folder}.`);
    return result;
  }

  /** Forgets what no build has asked for in two weeks. */
  async prune(now = Date.now()): Promise<void> {
    for (const step of await readdir(this.folder).catch(() => [])) {
      for (const name of await readdir(join(this.folder, step))) {
        const place = join(this.folder, step, name);
        // What another build was just making may have its final name by now.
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

/** The text of source files, as part of a cache key: changed code makes its results anew. */
export async function codeOf(base: string, ...files: readonly string[]): Promise<string> {
  const texts = await Promise.all(files.map((file) => readFile(new URL(file, base))));
  return md5(...texts);
}

/** Writes only what differs, so that watchers and compilers stay calm. */
export async function writeIfChanged(path: string, content: string): Promise<boolean> {
  if ((await readFile(path, 'utf8').catch(() => undefined)) === content) return false;
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
  return true;
}
