import { afterEach, expect, test, vi } from 'vitest';
import { openEvents } from '../openEvents';
import { createPlayerSave } from '../players/playerOptions';
import { LinkTrial } from './LinkTrial';

/* The player opens links with cards from friends, but the game ends or is left before their windows have opened. */

// Pictures and figures are not drawn, so they need no browser.
vi.mock('#hosts/web/textures', () => import('./undrawnTextures'));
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

test.each([
  ['has got the card', 18, []],
  ["is a newcomer and can't have the card yet", 1, ['UI_JIGSAW_GOTO_UPLEVEL']],
])('wechat: a player who %s reads nothing more about it at later returns', async (_who, level, messages) => {
  trial = new LinkTrial('wechat', (await createPlayerSave({ level: String(level), guides: 'done' })) ?? expect.fail());
  await trial.begin();
  await trial.open();
  const { mini } = trial;
  for (const options of [{ query: await trial.createLink() }, undefined, undefined]) {
    mini.hide();
    mini.show(options);
    await trial.countWindows();
  }
  expect(trial.messages).toEqual(messages);
});

test('wechat: a player who has no connection at first gets the card when they open its link again', async () => {
  trial = new LinkTrial('wechat', (await createPlayerSave({ level: '18', guides: 'done' })) ?? expect.fail());
  await trial.begin();
  await trial.open();
  const { mini, network } = trial;
  const query = await trial.createLink();
  network.cutAfter(network.steps.length + 1, 10);
  const windows: number[] = [];
  for (let taps = 0; taps < 2; taps++) {
    mini.hide();
    mini.show({ query });
    windows.push(await trial.countWindows());
  }
  expect([windows, trial.messages, trial.waitingGifts]).toEqual([[0, 1], ['UI_wlyc'], []]);
});

test.each([
  [18, ['activity_offline']],
  [3, []],
])(
  'a player of level %i who opens the link of an old jigsaw piece reads %j at once, and nothing later',
  async (level, messages) => {
    trial = new LinkTrial(
      'wechat',
      (await createPlayerSave({ level: String(level), guides: 'done' })) ?? expect.fail(),
    );
    await trial.begin();
    const { controls, world } = trial.server;
    controls.setEvents(openEvents('28', world.clock.now()));
    await trial.open();
    trial.mini.hide();
    trial.mini.show({ query: { recordId: '000000042abcdefg1', point: '4', activity: 'jigsaw' } });
    await trial.game.wait(20);
    expect(trial.messages).toEqual(messages);
    // Weeks later, the player has reached a higher level, and the event comes back.
    trial.game.save.playerData.level = 18;
    await trial.game.upload();
    controls.setEvents(openEvents('21', world.clock.now()));
    await trial.open();
    await trial.game.wait(20);
    expect(trial.messages).toEqual(messages);
  },
);
