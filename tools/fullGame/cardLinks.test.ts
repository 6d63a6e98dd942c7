import { afterEach, expect, test, vi } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { LinkTrial } from './LinkTrial';

/* The player opens links with cards from friends, but the game ends or is left before their windows have opened. */

// Pictures and figures are not drawn, so they need no browser.
vi.mock('#hosts/web/textures', () => ({
  pageOf: ({ width, height }: { readonly width: number; readonly height: number }) => ({ width, height, image: {} }),
  freePage: () => {},
}));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: ({ json }: { readonly json: unknown }) => json }));

let trial: LinkTrial;

afterEach(() => trial.end());

test.each(['wechat', 'qq', 'douyin'] as const)(
  '%s: the player gets all cards from friends, whenever the game is left or ended',
  { timeout: 300_000 },
  async (runtime) => {
    const played = await createPlayerSave({ level: '18', guides: 'done' });
    trial = new LinkTrial(runtime, played ?? expect.fail('The options describe no save.'));
    await trial.begin();
    const { mini } = trial;
    // The phone ends the game before and after the login, and directly after the first page has appeared.
    for (const seconds of [0, 0.1, 0.2, 0.3, 0.4, 0.5]) await trial.open(await trial.createLink(), seconds);
    // The player leaves the game while it loads, and returns without a link, and then with another one.
    await trial.open(await trial.createLink(), 0.1);
    for (const options of [undefined, { query: await trial.createLink() }]) {
      mini.hide();
      mini.show(options);
    }
    // The game restarts, and the player opens it with a new link.
    const { PlatformManager } = await import('#platform/PlatformManager');
    PlatformManager.instance.platform?.restartGame();
    await trial.open(await trial.createLink());
    await trial.countWindows();
    expect([await trial.countCopies(), trial.waitingGifts]).toEqual([9, []]);
    // Links that were handled are not opened again.
    await trial.open();
    expect([await trial.countWindows(), await trial.countCopies()]).toEqual([0, 9]);
  },
);

test('douyin: the next player of the phone does not get the cards of the last one', { timeout: 300_000 }, async () => {
  const played = await createPlayerSave({ level: '18', guides: 'done' });
  trial = new LinkTrial('douyin', played ?? expect.fail('The options describe no save.'));
  await trial.begin();
  await trial.open();
  await trial.open(await trial.createLink(), 0);
  trial.player = 'Li';
  await trial.open();
  expect([await trial.countWindows(), trial.waitingGifts.length]).toEqual([0, 1]);
  trial.player = 'Mei';
  await trial.open();
  expect([await trial.countWindows(), trial.waitingGifts]).toEqual([1, []]);
});
