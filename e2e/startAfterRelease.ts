/*
 * Tests starts of the game around a release that is published and then taken back. The files of
 * the next version are written once into the page folder, which all players share. What the server
 * seems to have is then simulated for each visit by request routes in the player's own browser
 * context, so parallel players don't disturb each other.
 */
import { join } from 'node:path';
import type { Browser } from 'playwright';
import type { RunningGame } from '#tools/dev';
import { failWithPicture } from './failWithPicture';
import { isInGame } from './interruptedLogins';
import { PHONE, runInParallel } from './interruptedPlays';
import { addNextVersion } from './nextVersion';
import { Player } from './Player';

/** One start of the game. `serverHas` is what the server has of the next version at that time. */
interface Visit {
  readonly page: 'index.html' | 'next.html';
  readonly serverHas: 'files and record' | 'files' | 'nothing';
}

/**
 * The order of visits matters: a player keeps one browser context, so a later start finds what
 * earlier ones stored.
 */
const PLAYERS: Readonly<Record<string, readonly Visit[]>> = {
  'a next version was published, but the browser still had the old index.html': [
    { page: 'index.html', serverHas: 'files and record' },
  ],
  'a next version was taken back, and later its files were deleted': [
    { page: 'next.html', serverHas: 'files and record' },
    { page: 'index.html', serverHas: 'files' },
    { page: 'index.html', serverHas: 'nothing' },
  ],
};

/** Publishes a next version and takes it back. Each start must use the content of the version of its page. */
export async function startAfterRelease(browser: Browser, { address, data }: RunningGame): Promise<void> {
  const next = addNextVersion(join(data, 'page'));
  await runInParallel(Object.entries(PLAYERS), async ([when, visits]) => {
    const phone = await browser.newContext(PHONE);
    const page = await phone.newPage();
    const player = new Player(page);
    try {
      for (const visit of visits) {
        // Without this, the next record from an earlier visit would still be served when
        // `serverHas` is "files", where the record on the disk must answer.
        await phone.unrouteAll();
        if (visit.serverHas === 'files and record')
          await phone.route(/bundle_build\.txt/, (route) => route.fulfill({ body: next.record }));
        if (visit.serverHas === 'nothing') {
          // Paths in `files` have no leading slash: "/next.html" is compared as "next.html".
          const isDeleted = ({ pathname }: URL) => next.files.includes(pathname.slice(1));
          await phone.route(isDeleted, (route) => route.fulfill({ status: 404 }));
        }
        await page.goto(address + visit.page);
        await player.until('the game is open', () => isInGame(player));
      }
    } catch (error) {
      await failWithPicture(page, when, error);
    } finally {
      await phone.close();
    }
    console.log(`Passed: ${when}.`);
  });
}
