import { mkdir, readFile, rm, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';

function lives(pid: number): boolean {
  try {
    process.kill(pid, 0);
    return true;
  } catch {
    return false;
  }
}

/** Waits until no other build has the lock, then calls `run`. */
export async function withLock<T>(lock: string, run: () => Promise<T>): Promise<T> {
  const owner = join(lock, 'pid');
  await mkdir(dirname(lock), { recursive: true });
  for (;;) {
    const free = await mkdir(lock).then(
      () => true,
      () => false,
    );
    if (free) break;
    await pause(100);
    const pid = Number(await readFile(owner, 'utf8').catch(() => process.pid));
    if (!lives(pid)) await rm(lock, { recursive: true, force: true });
  }
  try {
    await writeFile(owner, String(process.pid));
    return await run();
  } finally {
    await rm(lock, { recursive: true, force: true });
  }
}
