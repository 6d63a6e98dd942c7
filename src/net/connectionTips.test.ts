/*
 * Runs the connection windows on a headless stage, with a simulated clock, a replaced HTTP port
 * and a prefab that can be held back. The tests step through time, then compare the visible
 * window, the loading state and the number of retries or answers. The planned check and its delay
 * are module variables of `connectionTips`, so they carry over from one test to the next unless a
 * call resets them.
 */
import { expect, test } from 'vitest';
import tipsView from '#content/prefabs/gameassets/-views/sockettips/socket_tips_view';
import { Label } from '#engine/components/Label';
import { Entry } from '#framework/Entry';
import { connectPorts } from '#framework/host/ports';
import { LoadingManager } from '#framework/views/LoadingManager';
import { Stage } from '#hosts/headless/Stage';
import { askForNewGame, askToRestart, askToRetry, handleConnected } from './connectionTips';
import { NetworkManager } from './NetworkManager';
import { SocketTipsViewController } from './SocketTipsViewController';
import './SocketTipsView';
import { answerForm } from './testing/answerForm';
import '#framework/views/ViewAnimators';

test('retries without the connection window if its file is missing, and shows it when the file is loaded', async () => {
  const stage = new Stage();
  const bringFile = stage.makeUnavailable('gameassets/-views/sockettips/socket_tips_view');
  const sign = stage.controller(SocketTipsViewController);
  let isAway = true;
  // `askToRetry` plans checks only if there is an HTTP port. A rejected reply counts as an
  // unreachable server, and `isAway` is read again for each request.
  connectPorts({
    http: {
      post: (_url, form) => ({
        reply: isAway ? Promise.reject(new Error('away')) : answerForm(form),
        abort: () => {},
      }),
    },
  });
  NetworkManager.setupDefaultBaseURL('http://game/ormel/api/msg');
  const pass = async (seconds: number) => {
    for (let second = 0; second < seconds; second++) {
      stage.host.clock.forward(1000);
      await stage.frames(2);
    }
  };

  let tries = 0;
  askToRetry('7', '游戏登录失败，请重试', () => tries++);
  await pass(10);
  expect(tries).toBe(0);
  isAway = false;
  // Failed checks repeat after 3 seconds, so 4 seconds are enough for one that succeeds and runs
  // the retry.
  await pass(4);
  expect(tries).toBe(1);

  isAway = true;
  askToRetry('7', '连接服务器失败，请重试', () => tries++);
  // Nothing has called `handleConnected` to reset the delay, so the first check now comes after 6
  // seconds instead of 3.
  await pass(1);
  expect(sign.getView()?.isActive()).toBe(false);
  bringFile();
  await pass(30);
  expect(sign.getView()?.isActive()).toBe(true);
  expect(tries).toBe(1);
});

test('blocks touches until the window about the end of the session is loaded', async () => {
  const stage = new Stage();
  const bringFile = stage.makeUnavailable('gameassets/-views/sockettips/socket_tips_view');
  const sign = stage.controller(SocketTipsViewController);
  const pass = async (seconds: number) => {
    for (let second = 0; second < seconds; second++) {
      stage.host.clock.forward(1000);
      await stage.frames(2);
    }
  };
  askToRestart('7');
  await pass(10);
  expect([sign.getView()?.isActive(), LoadingManager.instance?.isLoading]).toEqual([false, true]);
  // Hiding the window before it has loaded must also end the block on touches.
  handleConnected();
  await pass(1);
  expect(LoadingManager.instance?.isLoading).toBe(false);
  askToRestart('7');
  bringFile();
  await pass(30);
  expect([sign.getView()?.isActive(), LoadingManager.instance?.isLoading]).toEqual([true, false]);
});

test('logs no warning when the connection works before the login, while there is no LoadingManager yet', () => {
  const warnings: unknown[] = [];
  connectPorts({ log: (level, line) => level === 'warn' && warnings.push(line) });
  new Entry().addController(SocketTipsViewController);
  // Calls `hideView` on a window that has never been shown.
  handleConnected();
  expect(warnings).toEqual([]);
});

test('asks twice before a new game starts, also if the player taps each button twice', async () => {
  const stage = new Stage();
  stage.prefab('gameassets/-views/sockettips/socket_tips_view', tipsView);
  const tips = stage.controller(SocketTipsViewController);
  const answers: boolean[] = [];
  void askForNewGame('7').then((answer) => answers.push(answer));
  const shown: unknown[] = [];
  // Each round reads the text before it taps, so the closes alternate between the two questions,
  // and the last button confirms the new game.
  for (const button of ['close_button', 'close_button', 'close_button', 'sure_button'] as const) {
    await stage.seconds(1);
    shown.push(tips.getView()?.getComponentWithName('hint$Label', Label)?.text);
    const place = tips.getView()?.getNodeWithName(button)?.worldPosition ?? expect.fail(button);
    // If the second tap also counted, a close would switch the question twice and `shown` would
    // repeat a text. `answers` could not reveal a double answer, because a promise resolves only
    // once.
    for (let tap = 0; tap < 2; tap++) {
      stage.tap(place);
      await stage.seconds(0.1);
    }
  }
  expect([shown, answers]).toEqual([
    ['UI_account_unknown', 'UI_new_game', 'UI_account_unknown', 'UI_new_game'],
    [true],
  ]);
});
