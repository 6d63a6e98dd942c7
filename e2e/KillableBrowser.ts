import { type BrowserContext, chromium } from 'playwright';
import { launchOptions } from '../tools/chromium.mjs';
import { PHONE } from './interruptedPlays';

/** A browser whose processes a test can kill, as phones do with apps in the background. */
export interface KillableBrowser {
  readonly context: BrowserContext;
  /** Kills all processes of the browser at once. Only what the browser has written to the disk is left. */
  kill(): Promise<void>;
}

/** Opens a browser of a phone's size. It stores its data in the folder `profile`, and finds it there after a restart. */
export async function openKillableBrowser(profile: string): Promise<KillableBrowser> {
  const context = await chromium.launchPersistentContext(profile, { ...launchOptions(), ...PHONE });
  return {
    context,
    async kill() {
      const browser = context.browser();
      if (!browser) throw new Error('The browser is not connected.');
      const session = await browser.newBrowserCDPSession();
      // Chromium stores data in a process of its own, which would still write it if only the browser was killed.
      const { processInfo } = await session.send('SystemInfo.getProcessInfo');
      const isClosed = new Promise((resolve) => context.once('close', resolve));
      for (const { id } of processInfo) process.kill(id, 'SIGKILL');
      await isClosed;
    },
  };
}
