import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';
import { decode } from '#schema/codec';
import { UserDataSchema } from '#schema/pb';
import { type SaveParts, splitSave } from '#server/save/saveParts';
import viteConfig from '../../vite.config';
import { ProgressLine } from '../ProgressLine';
import { checkLevel } from './checkLevel.mjs';
import type { PlayStyle } from './createSaves';

const ROOT = fileURLToPath(new URL('../../', import.meta.url));
export const TABLES = join(ROOT, 'content/tables');
/**
 * Tables that influence how a player makes progress. If one of them changes, the cached saves are not used any more.
 */
const TABLE_NAMES = ['builds', 'levels', 'lockAreas', 'mainboards', 'mainTasks', 'mergeItems', 'scenes', 'smartTasks'];
/** Game time at which all players start. It is fixed, so that the saves don't depend on the real date. */
const START_TIME = Date.UTC(2025, 8, 1);

/** Returns the save of a player of this level. The first call takes longer, then the save is cached. */
export async function loadPlayedSave(level: number, playStyle: PlayStyle = 'tireless'): Promise<SaveParts> {
  checkLevel(level);
  const key = createHash('sha1');
  for (const name of TABLE_NAMES) key.update(readFileSync(join(TABLES, `${name}.tsv`)));
  const folder = join(ROOT, '.cache/players', key.digest('hex').slice(0, 12));
  const file = (reached: number) => join(folder, `${playStyle === 'visits' ? 'lived' : 'level'}-${reached}.bin`);
  const lockFile = `${file(level)}.pid`;
  mkdirSync(folder, { recursive: true });
  while (!existsSync(file(level))) {
    if (acquireLock(lockFile))
      await createMissingSaves(level, playStyle, file).finally(() => rmSync(lockFile, { force: true }));
    else await new Promise((again) => setTimeout(again, 100));
  }
  return splitSave(decode(UserDataSchema, readFileSync(file(level))));
}

/** Returns true if this process may create the save. Other processes that need it wait. */
function acquireLock(file: string): boolean {
  try {
    writeFileSync(file, String(process.pid), { flag: 'wx' });
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
    // The process with the lock may have been stopped before it could delete the file.
    if (!isRunning(file)) rmSync(file, { force: true });
    return false;
  }
}

function isRunning(file: string): boolean {
  try {
    return process.kill(Number(readFileSync(file, 'utf8')), 0);
  } catch {
    return false;
  }
}

async function createMissingSaves(
  level: number,
  playStyle: PlayStyle,
  file: (reached: number) => string,
): Promise<void> {
  const line = new ProgressLine();
  const showLevel = (reached: number) => line.show(`Simulating a player up to level ${level}: now at level ${reached}`);
  showLevel(1);
  // Loaded by Vite, because the game uses functions that only Vite has.
  const { module } = await runnerImport<typeof import('./createSaves')>(
    join(ROOT, 'tools/players/createSaves.ts'),
    viteConfig,
  );
  const writeSave = (reached: number, save: Uint8Array) => {
    showLevel(reached);
    if (existsSync(file(reached))) return;
    // Writes a temporary file first, because other processes may read or write the same save.
    const temporaryFile = `${file(reached)}.${process.pid}`;
    writeFileSync(temporaryFile, save);
    renameSync(temporaryFile, file(reached));
  };
  await module.createSaves(level, START_TIME, writeSave, playStyle);
  line.end();
}
