import { type BrowserContext, chromium } from 'playwright';
import { launchOptions } from '../tools/chromium.mjs';
import { PHONE } from './interruptedPlays';

/** A browser whose processes a test can kill, as phones do with apps in the background. */
export interface KillableBrowser {
  readonly context: BrowserContext;
  /** Kills all processes of the browser at once. Only what the browser has written to the disk is left. */
  kill(): Promise<void>;
  /** Kills only the process that draws. All canvases of the page are then empty. Chromium starts a new process. */
  killGraphics(): Promise<void>;
}

/**
 * Opens a browser of a phone's size. It stores its data in the folder `profile`, and finds it there after a restart.
 * `switches` are further arguments for Chromium.
 */
export async function openKillableBrowser(profile: string, ...switches: string[]): Promise<KillableBrowser> {
  const context = await chromium.launchPersistentContext(profile, { ...launchOptions(...switches), ...PHONE });
  const findProcesses = async () => {
    const session = await context.browser()?.newBrowserCDPSession();
    if (!session) throw new Error('The browser is not connected.');
    const { processInfo } = await session.send('SystemInfo.getProcessInfo');
    await session.detach();
    return processInfo;
  };
  return {
    context,
    async kill() {
      // Chromium stores data in a process of its own, which would still write it if only the browser was killed.
      const processes = await findProcesses();
      const isClosed = new Promise((resolve) => context.once('close', resolve));
      for (const { id } of processes) process.kill(id, 'SIGKILL');
      await isClosed;
    },
    async killGraphics() {
      const graphics = (await findProcesses()).find(({ type }) => type === 'GPU');
      if (!graphics) throw new Error('The browser has no process for graphics.');
      process.kill(graphics.id, 'SIGKILL');
    },
  };
}
