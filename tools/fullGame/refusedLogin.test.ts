/*
 * Follows a banned player on several runtimes while the window that states the reason can't be
 * loaded. Both tests first complete a normal visit, then ban the account through the server
 * controls and make the window's files fail. One bans between two launches, the other in the
 * middle of a running game.
 */
import { expect, onTestFinished, test } from 'vitest';
import { EnErrorCode } from '#schema/apiMsg';
import { createPlayerSave } from '../players/playerOptions';
import type { HeadlessGame } from './HeadlessGame';
import type { RuntimeName } from './runtimes';
import { StartTrial } from './StartTrial';

const BAN = { code: EnErrorCode.CODE_ACCOUNT_IS_BAN, text: '' };
/** What the player reads if the window for the reason can't be loaded. */
const RESTART = /游戏已停止，请重新进入.*sure_button/;
const REASON = /这个账号暂时不能登录/;

async function begin(runtime: RuntimeName) {
  const trial = await StartTrial.begin(runtime, { played: await createPlayerSave({ level: '2', guides: 'done' }) });
  // Registered before the visit, so that the trial ends even if an expectation fails.
  onTestFinished(() => trial.end());
  expect(await trial.visit('new')).toEqual([]);
  const { phone, environment } = trial;
  const [account] = environment.server.accounts.all();
  return { phone, controls: environment.server.controls, uid: account?.uid ?? expect.fail('no account') };
}

/** The files of the window are missing, as during a short loss of the connection. */
const hideWindow = (game: HeadlessGame): void => {
  // Any address with a question mark fails too, whatever file it names.
  game.fails = (url) => /logintipsview|\?/.test(url);
};

test.each(['web', 'wechat', 'vivo', 'taptap', 'apple'] as const)(
  '%s: a refused player can restart if the window with the reason is missing, and then reads it',
  async (runtime) => {
    const { phone, controls, uid } = await begin(runtime);
    controls.ban(uid, BAN);
    await controls.endSession(uid);
    const first = await phone.createGame();
    const { playStart } = await import('./playStart');
    hideWindow(first);
    expect(await playStart(first)).toBe('left');
    first.endAbruptly();
    // Only the first game had its files hidden, so this one can load the window and show the
    // reason.
    const second = await phone.createGame();
    const { playStart: playAgain, readTexts } = await import('./playStart');
    // The array is evaluated from left to right, so the texts are read after the second start has
    // finished.
    expect([await playAgain(second), readTexts()]).toEqual(['refused', expect.stringMatching(REASON)]);
    second.endAbruptly();
  },
);

test.each(['wechat', 'qq', 'oppo'] as const)(
  '%s: a player who is banned during the game cannot continue without saving',
  async (runtime) => {
    const { phone, controls, uid } = await begin(runtime);
    const game = await phone.createGame();
    const { playStart, readTexts } = await import('./playStart');
    expect(await playStart(game)).toBe('open');
    // Hidden only after the game has opened, so that the missing files can't disturb the start
    // itself.
    hideWindow(game);
    controls.ban(uid, BAN);
    await game.wait(30);
    expect(readTexts()).toMatch(RESTART);
    game.endAbruptly();
  },
);
