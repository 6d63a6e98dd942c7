import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';
import { decode } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import { type SaveParts, splitSave } from '#server/save/saveParts';
import viteConfig from '../../vite.config';
import { CountingLine } from '../CountingLine';
import type { Youth } from './growUp';

const ROOT = fileURLToPath(new URL('../../', import.meta.url));
export const TABLES = join(ROOT, 'content/tables');
/** The tables that decide how somebody grows up. */
const GROWTH = ['builds', 'levels', 'lockAreas', 'mainboards', 'mainTasks', 'mergeItems', 'scenes', 'smartTasks'];
/** Milliseconds: longer than anybody here has ever played. */
const YEARS = { tireless: 3 * 24 * 3600 * 1000, visits: 100 * 24 * 3600 * 1000 } as const;

/** The save of somebody who has played up to this level. The first one takes up to a minute, then it is remembered. */
export async function grownSave(level: number, youth: Youth = 'tireless'): Promise<SaveParts> {
  const key = createHash('sha1');
  for (const name of GROWTH) key.update(readFileSync(join(TABLES, `${name}.tsv`)));
  const folder = join(ROOT, '.cache/players', key.digest('hex').slice(0, 12));
  const file = (reached: number) => join(folder, `${youth === 'visits' ? 'lived' : 'level'}-${reached}.bin`);
  if (!existsSync(file(level))) {
    const line = new CountingLine();
    const tell = (reached: number) => line.show(`Somebody plays up to level ${level}, and is at ${reached}`);
    tell(1);
    mkdirSync(folder, { recursive: true });
    // The game itself needs what only Vite can read.
    const { module } = await runnerImport<typeof import('./growUp')>(join(ROOT, 'tools/players/growUp.ts'), viteConfig);
    const keep = (reached: number, save: Uint8Array) => {
      writeFileSync(file(reached), save);
      tell(reached);
    };
    await module.growUp(level, Date.now() - YEARS[youth], keep, youth);
    line.end();
  }
  return splitSave(decode(UserDataSchema, readFileSync(file(level))));
}
