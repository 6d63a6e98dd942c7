import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';

/** Returns the size of all files in a folder, in KB. */
export function packageSize(folder: string): number {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => statSync(join(folder, file)));
  return Math.ceil(files.reduce((sum, file) => sum + (file.isFile() ? file.size : 0), 0) / 1024);
}
