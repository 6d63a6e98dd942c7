import { existsSync } from 'node:fs';
import { mkdir, rename, rm } from 'node:fs/promises';
import { basename, dirname, join } from 'node:path';
import { withLock } from './content/withLock';

/**
 * Replaces `folder` by a new folder that `fill` creates. If `fill` fails, `folder` stays as it was. If several processes
 * call this at once, each waits for the others.
 */
export async function replaceFolder(folder: string, fill: (draft: string) => Promise<unknown>): Promise<void> {
  const path = (state: string) => join(dirname(folder), `.${basename(folder)}.${state}`);
  const [draft, replaced] = [path('draft'), path('replaced')];
  await withLock(path('lock'), async () => {
    for (const leftover of [draft, replaced]) await rm(leftover, { recursive: true, force: true });
    await mkdir(draft);
    try {
      await fill(draft);
    } catch (error) {
      await rm(draft, { recursive: true, force: true });
      throw error;
    }
    if (existsSync(folder)) await rename(folder, replaced);
    await rename(draft, folder);
    await rm(replaced, { recursive: true, force: true });
  });
}
