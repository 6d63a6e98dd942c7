/*
 * Plays the game against a test server and taps video buttons in three windows, each time with a
 * video that stays silent and then with one that is watched. After each window, the rewards in the
 * save are counted, and the test compares the whole series of counts at the end. The phone's
 * behaviour decides how the next video goes, so it is set before the tap.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { createPlayerSave } from '../players/playerOptions';
import { calendarDay } from './calendarDay';
import { GameEnvironment } from './GameEnvironment';
import { Phone } from './Phone';

/** The third day of a sign-in event. */
const START = calendarDay(9);
/** The loading spinner covers the window for this many seconds. */
const SPINNER_SECONDS = 31;

test('the player can watch another video if the runtime never reports the end of the first one', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'videos-'));
  const played = await createPlayerSave({ level: '20', guides: 'done' }, START);
  const environment = new GameEnvironment(folder, { played, start: START });
  await environment.server.start();
  const phone = new Phone('wechat', environment);
  const game = await phone.createGame();
  try {
    await game.open();
    const { Entry } = await import('#framework/Entry');
    const { GameNavigator } = await import('./GameNavigator');
    const { WindowOpener } = await import('./WindowOpener');
    const navigator = new GameNavigator(game);
    await navigator.goHome();
    const windows = new WindowOpener(game);
    const countRewards = () => [
      game.save.adGiftBoxData.boxs.filter(({ state }) => state).length,
      Entry.getController('CardController')?.userCardData?.videoChestBuyNumber,
      game.save.signInData.signStates.filter(Boolean).length,
    ];
    // The counts before the first video are the base line of the series.
    const counts = [countRewards()];
    for (const [name, button] of [
      ['AdGiftBoxViewController', 'gift_box01/btn/get_btn'],
      ['VideoChestViewController', 'chest_item/buy_btn'],
      ['SignInViewController', 'item0/content/re_signin_btn'],
    ] as const) {
      await windows.open(name);
      // The wait must outlast the spinner of the silent video, because the second tap needs the
      // same button again.
      for (const video of ['silent', 'watched'] as const) {
        phone.behaviour.video = video;
        await game.tap(await navigator.waitForButton(button));
        await game.wait(SPINNER_SECONDS);
      }
      await navigator.closeWindows();
      counts.push(countRewards());
    }
    // Each row has one reward more than the row before, although the button was tapped twice: the
    // silent video gives nothing, and the watched one counts once.
    expect(counts).toEqual([
      [0, 0, 0],
      [1, 0, 0],
      [1, 1, 0],
      [1, 1, 1],
    ]);
  } finally {
    await game.close();
    await environment.server.stop();
    rmSync(folder, { recursive: true });
  }
});
