import { existsSync, readFileSync, renameSync } from 'node:fs';
import type { ServerLog } from './ServerLog';

export const damaged = (path: string): string => `${path}.damaged`;

/**
 * What a file of the server says, or nothing when there is none. `read` throws at what cannot have been written here:
 * such a file is put aside for a person to look at, and keeps nobody else from playing.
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
    renameSync(path, damaged(path));
    log.error(`${path} cannot be read and was put aside as ${damaged(path)}`, error);
    return undefined;
  }
}
