/*
 * Lets two players use one phone in turn and checks that each gets an own account and that the
 * first one finds the old account again. Each visit notes the coins at the start, survives a lost
 * connection, adds 25 coins and waits for the save before it closes.
 */
import { expect, test } from 'vitest';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { STORE_NAMES, type StoreName, storeDouble } from '#hosts/native/testing/stores';
import { eventually } from '#server/testing/eventually';
import { freshServer } from '../freshServer';
import type { GameRuntime } from '../GamePage';
import { yes } from './answers';
import { type MiniGameName, miniGame } from './machines';
import { miniLogins } from './miniLogins';
import { appOf } from './nativeShop';

const world = freshServer(undefined, { trustChannels: true });

const inMiniGame = (name: MiniGameName) => (player: string) => miniGame(name, miniLogins(player, yes)[name]);
/**
 * Each visit gets a new double, so only the player's name links two visits of the same player.
 */
const inApp = (name: StoreName) => (player: string) => appOf(storeDouble(name, { player }));

/** Phones on which the store says who plays. */
const PHONES: readonly (readonly [string, (player: string) => GameRuntime])[] = [
  ...(['huawei', 'vivo', 'douyin'] as const).map((name) => [name, inMiniGame(name)] as const),
  ...STORE_NAMES.filter((name) => name !== 'apple').map((name) => [name, inApp(name)] as const),
];

test.each(PHONES)(
  '%s: the next player of a phone gets an own account, also directly after the last one',
  async (_name, phoneOf) => {
    const coins: number[] = [];
    const visit = async (player: string) => {
      const page = await world.openPage(undefined, phoneOf(player));
      coins.push(page.amount(ResourceType.Coin));
      // The player need not log in again if the connection is lost during play.
      const { session } = page.game.Socket;
      const firstToken = session?.reconnectToken;
      world.server.controls.cutConnection(page.uid);
      // Waits until the old connection is gone or already replaced under a new token. Without
      // this, the next check could pass on the connection that was just cut.
      await eventually(() => expect([session?.isConnected, session?.reconnectToken]).not.toEqual([true, firstToken]));
      await eventually(() => expect(page.isConnected).toBe(true));
      page.save.userResData.addResource(ResourceType.Coin, 25);
      page.game.PlayerManager.forceSync();
      await eventually(() => expect(page.save.isBusy).toBe(false));
      page.close();
      return page.uid;
    };
    // The visits run one after the other, because `coins` is filled in their order.
    const [first, next, returned] = [await visit('Mei'), await visit('Li'), await visit('Mei')];
    expect([next === first, returned]).toEqual([false, first]);
    const [start = 0] = coins;
    // The second player must start without the 25 coins of the first one, who finds them on
    // returning.
    expect(coins).toEqual([start, start, start + 25]);
  },
);
