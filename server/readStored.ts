import { existsSync, readFileSync, renameSync } from 'node:fs';
import type { ServerLog } from './ServerLog';

export const damagedPath = (path: string): string => `${path}.damaged`;

/**
 * Reads a file of the server. undefined if the file does not exist.
 * If `read` throws, appends ".damaged" to the file's name, so that it can be repaired by hand, and returns undefined.
 */
export function readStored<Content>(
  path: string,
  read: (text: string) => Content,
  log: ServerLog,
): Content | undefined {
  if (!existsSync(path)) return undefined;
  const text = readFileSync(path, 'utf8');
  try {
    return read(text);
  } catch (error) {
    renameSync(path, damagedPath(path));
    log.error(`${path} cannot be read and was put aside as ${damagedPath(path)}`, error);
    return undefined;
  }
}
