import { cpSync, existsSync, rmSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { md5 } from './sign';

const project = fileURLToPath(new URL('../', import.meta.url));

/**
 * Returns the folder for the data of this checkout's server. It is outside the project, because the development server
 * serves all project files, and the accounts contain secret tokens.
 */
export function dataFolder(): string {
  const home = process.env.XDG_DATA_HOME ?? join(homedir(), '.local/share');
  const folder = join(home, 'picnic-kiosk', md5(project).slice(0, 8));
  const former = join(project, '.server-data');
  if (existsSync(former) && !existsSync(folder)) {
    cpSync(former, folder, { recursive: true });
    rmSync(former, { recursive: true });
  }
  return folder;
}
