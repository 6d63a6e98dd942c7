/*
 * Deletes the account of a player who has level 5 and one card on the server, then opens the game
 * again and compares account, level and cards with what the case allows. One helper builds that
 * player and returns the actions that the tests combine. Deletion has to come before the return,
 * because returning ends the first game and starts another one on the same phone. Days pass only
 * on the clock of the simulated environment.
 */
import { expect, onTestFinished, test } from 'vitest';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { createPlayerSave } from '../players/playerOptions';
import { PhoneNetwork } from './PhoneNetwork';
import type { RuntimeName } from './runtimes';
import { StartTrial } from './StartTrial';

/** Level with which new accounts start. */
const FIRST_LEVEL = 2;
/**
 * Differs from both 1 and FIRST_LEVEL, the levels expected after a deletion, so kept progress
 * cannot be mistaken for a new start.
 */
const LEVEL = 5;
const CARD = { cardType: 1, startTime: 0, endTime: 9e9, claimDates: [] };
/**
 * In seconds, as `cutAfter` takes it. The clock takes milliseconds, so `returnAfter` multiplies by
 * 1000.
 */
const DAY = 24 * 3600;

/** Returns a function for `HeadlessGame.open`. Its player starts a new game if the server does not know the account. */
async function createNewcomer() {
  const { engine } = await import('#engine/Engine');
  const { Label } = await import('#engine/components/Label');
  const { findLoginButton } = await import('./loginScreen');
  const { openButtons } = await import('./readScreen');
  return () => {
    // Without a hint on the screen the text is empty, and the login button is chosen.
    const message = engine.root.find('hint$Label')?.getComponent(Label)?.text ?? '';
    const isUnknown = /找不到你的账号/.test(message);
    return isUnknown ? openButtons().find(({ name }) => name === 'close_button') : findLoginButton();
  };
}

/** Opens the game for a player with progress and a special card, which only the server stores. */
async function openWithCard(runtime: RuntimeName) {
  const trial = await StartTrial.begin(runtime, {
    played: await createPlayerSave({ level: String(FIRST_LEVEL), guides: 'done' }),
  });
  onTestFinished(() => trial.end());
  const { phone, environment } = trial;
  const { accounts, controls } = environment.server;
  const open = async () => {
    const game = await phone.createGame();
    const network = new PhoneNetwork(game);
    await game.open(await createNewcomer());
    await game.upload();
    return { game, network };
  };
  const { game, network } = await open();
  const { uid } = game;
  game.save.playerData.level = LEVEL;
  await game.upload();
  // The account is read after the upload, so the copy that is written back with the card does not
  // come from before the new level.
  await accounts.keep({ ...(accounts.find(uid) ?? expect.fail('no account')), storeCards: [CARD] });

  return {
    game,
    environment,
    async deleteAccount({ isAnswered }: { readonly isAnswered: boolean }) {
      const { deleteAccount } = await import('#shell/settings/account');
      // The next step sends the request, and the one after it receives the response.
      if (!isAnswered) network.cutAfter(network.steps.length + 2, DAY);
      // Not awaited, because the response may never arrive and the connection has to be cut 0.1 s
      // later in either case.
      void deleteAccount();
      await game.wait(0.1);
      controls.cutConnection(uid);
      await game.wait(60);
    },
    /** Closes the game, opens it again after some days, and returns what the player has then. */
    async returnAfter(days: number) {
      game.endAbruptly();
      // With 0 days the session is not ended here and the clock does not move, which is a return
      // at once.
      if (days) await controls.endSession(uid);
      environment.clock.forward(days * DAY * 1000);
      const { game: next } = await open();
      const { storeCards } = accounts.find(next.uid) ?? {};
      // `cards` is undefined if the account has no card list, so an expected 0 also demands that
      // an empty list exists.
      return { isSameAccount: next.uid === uid, level: next.save.level, cards: storeCards?.length };
    },
  };
}

test.each(['web', 'wechat'] as const)('%s: a player keeps everything if the response is lost', async (runtime) => {
  const player = await openWithCard(runtime);
  await player.deleteAccount({ isAnswered: false });
  expect(await player.returnAfter(1)).toEqual({ isSameAccount: true, level: LEVEL, cards: 1 });
});

// At once, web gets a new uid, while wechat keeps its uid with an emptied account at level 1.
test.each([
  ['web', { isSameAccount: false, level: FIRST_LEVEL, cards: 0 }],
  ['wechat', { isSameAccount: true, level: 1, cards: 0 }],
] as const)('%s: a player who returns at once starts a new game', async (runtime, expected) => {
  const player = await openWithCard(runtime);
  await player.deleteAccount({ isAnswered: true });
  expect(await player.returnAfter(0)).toEqual(expected);
});

test.each([
  ['web', 1, { isSameAccount: true, level: 1, cards: 0 }],
  ['wechat', 1, { isSameAccount: true, level: 1, cards: 0 }],
  ['web', 16, { isSameAccount: false, level: FIRST_LEVEL, cards: 0 }],
  ['wechat', 16, { isSameAccount: false, level: FIRST_LEVEL, cards: 0 }],
] as const)('%s: another device does not bring the progress back after %i days', async (runtime, days, expected) => {
  const player = await openWithCard(runtime);
  const otherDevice = new MemoryStore();
  // Copied before the deletion, so this store still holds the old progress when it replaces the
  // phone's store below.
  for (const [key, value] of player.environment.store.values) otherDevice.set(key, value);
  await player.deleteAccount({ isAnswered: true });
  player.environment.store = otherDevice;
  expect(await player.returnAfter(days)).toEqual(expected);
});

test('wechat: an open game does not upload its progress to the next account', async () => {
  const player = await openWithCard('wechat');
  // Deletes on the server directly, so the running game still holds level 5 and has 30 s in which
  // it could upload it.
  await player.environment.server.controls.deleteAccount(player.game.uid);
  await player.game.wait(30);
  expect(await player.returnAfter(0)).toEqual({ isSameAccount: false, level: FIRST_LEVEL, cards: 0 });
});
