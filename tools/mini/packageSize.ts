import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

/** Returns the size of all files in a folder, in KB. Ignores the folder `.git`. */
export function packageSize(folder: string): number {
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) => !/^\.git\b/.test(name));
  const files = names.map((name) => statSync(join(folder, name)));
  return Math.ceil(files.reduce((sum, file) => sum + (file.isFile() ? file.size : 0), 0) / 1024);
}
