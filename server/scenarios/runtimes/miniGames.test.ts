/*
 * Runs the same stories of login, saving and restarting on a simulated runtime for each mini game
 * and quick game, against one shared server. `miniGame` builds the runtime from test doubles, and
 * `world.openPage` starts the game in it. `play` makes a save with a recognizable number of coins.
 * Later pages must show the same uid and coins, which proves that the player kept the account and
 * the right save. Sessions are ended explicitly between pages where a test needs a new login.
 */
import { describe, expect, test, vi } from 'vitest';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { ShareType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnMid } from '#schema/pb';
import { eventually } from '#server/testing/eventually';
import { freshServer } from '../freshServer';
import type { GamePage } from '../GamePage';
import { preparePurchases } from '../preparePurchases';
import { no, yes } from './answers';
import { type MiniGameName, miniGame } from './machines';
import { miniLogins } from './miniLogins';
import { VideoAdDouble } from './VideoAdDouble';

const world = freshServer(undefined, { trustChannels: true });

const LOGINS = miniLogins('a player', yes);
const NAMES = Object.keys(LOGINS) as MiniGameName[];
/**
 * The other runtimes must report that sharing is off and must not call `shareAppMessage`, although
 * the doubles offer it to them too.
 */
const SHARING: readonly MiniGameName[] = ['wechat', 'qq', 'douyin'];

const stored = ({ uid }: GamePage) => world.server.accounts.find(uid)?.save.version;

/** Changes the save and waits for the upload. Returns the number of coins, which identifies this save. */
async function play(page: GamePage): Promise<number> {
  // Each call adds 25 coins, so two saves in a row differ. If a phone uploads 125, a tablet that
  // continues from there uploads 150.
  page.save.userResData.addResource(ResourceType.Coin, 25);
  page.game.PlayerManager.forceSync();
  await eventually(() => {
    // Both values are read again at each attempt. The upload counts as done when the save is idle
    // and the server has the same version as the game.
    expect([page.save.isBusy, stored(page)]).toEqual([false, page.save.userData.version]);
  });
  return page.amount(ResourceType.Coin);
}

async function adsOf(page: GamePage) {
  const { GameAdManager } = await import('#platform/ad/GameAdManager');
  const ads = page.game.Entry.instance?.addManager(GameAdManager) ?? expect.fail('The game does not run.');
  ads.onGameStart();
  page.game.SDKManager.Ad.onLoadAd();
  return ads;
}

test.each(NAMES)('%s: logs a player in, shares, shows videos, and restores the save after a restart', async (name) => {
  const videos = new VideoAdDouble();
  const shareAppMessage = vi.fn();
  const doubles = LOGINS[name];
  const restart = vi.fn();
  // One mock stands behind three function names, so a single count covers the runtimes whatever
  // their restart function is called.
  const restarts = { restartMiniProgram: restart, restartMiniProgramSync: restart, exitApplication: restart };
  // Returns the same double each time, so the test can see whether a video is playing and close
  // it.
  const createRewardedVideoAd = () => videos;
  const app = miniGame(name, {
    calls: { ...doubles.calls, ...restarts, shareAppMessage, createRewardedVideoAd },
    publisher: { ...doubles.publisher, createRewardedVideoAd },
    settings: { appId: 'app', adUnitId: 'unit' },
  });
  const page = await world.openPage(undefined, app);

  const { platform } = page.game.PlatformManager.instance;
  platform?.share({ title: 'Look', imageUrl: '', query: 'act=1' }, ShareType.INVITE);
  expect([platform?.enableShare(), shareAppMessage.mock.calls.length]).toEqual(
    SHARING.includes(name) ? [true, 1] : [false, 0],
  );

  // The runtime's login can expire while the game is running. After a new login, the player must still have the same
  // account.
  const { AuthorizeViewController } = await import('#platform/front/AuthorizeViewController');
  const { uid } = page;
  await new AuthorizeViewController().login();
  expect(page.uid).toBe(uid);

  const ads = await adsOf(page);
  const answers: boolean[] = [];
  // The first video is watched to its end, the second is closed early. Only the first earns the
  // reward and counts, hence one ad for the spot.
  for (const isEnded of [true, false]) {
    expect(ads.getHasVideoAd()).toBe(true);
    ads.showRewardAd(RewardAdSpot.SignIn, (watched) => answers.push(watched));
    await eventually(() => expect(videos.isPlaying).toBe(true));
    videos.close(isEnded);
  }
  expect([answers, ads.AdData?.getAdNumBySpot(RewardAdSpot.SignIn)]).toEqual([[true, false], 1]);

  page.hide();
  page.show();
  const coins = await play(page);
  // Calls only the mock, so the page keeps running. The test closes it and ends the session itself
  // before it opens the game again.
  platform?.restartGame();
  expect(restart).toHaveBeenCalledTimes(1);
  page.close();
  await world.server.controls.endSession(page.uid);
  const after = await world.openPage(undefined, app);
  expect([after.uid, after.amount(ResourceType.Coin)]).toEqual([page.uid, coins]);
  after.close();
  // An empty store has no local save, so the coins must come from the server, and the account from
  // the runtime's login.
  const onOtherPhone = await world.openPage(new MemoryStore(), app);
  expect([onOtherPhone.uid, onOtherPhone.amount(ResourceType.Coin)]).toEqual([page.uid, coins]);
});

test.each(NAMES)('%s: keeps a guest whose runtime had no login functions, also when it has them', async (name) => {
  const store = new MemoryStore();
  const page = await world.openPage(store, miniGame(name));
  const ads = await adsOf(page);
  // Without doubles, the runtime has no function that creates a video ad, so no video may be
  // offered.
  expect(ads.getHasVideoAd()).toBe(false);
  const coins = await play(page);
  page.close();
  await world.server.controls.endSession(page.uid);
  // The guest starts once more without login functions, then twice with them. The uid must stay
  // the same when the login first becomes available, and also at the next start, when the save has
  // been removed from the store.
  for (const app of [miniGame(name), miniGame(name, LOGINS[name]), miniGame(name, LOGINS[name])]) {
    const after = await world.openPage(store, app);
    expect([after.uid, after.amount(ResourceType.Coin)]).toEqual([page.uid, coins]);
    after.close();
    await world.server.controls.endSession(page.uid);
    // As if the game had been closed directly after the login.
    store.remove(GameSynchronizeKey.UserDataKey);
  }
});

test.each(NAMES)('%s: continues by itself after the end of the session if the store allows it', async (name) => {
  const page = await world.openPage(undefined, miniGame(name, LOGINS[name]));
  await play(page);
  const { accounts, controls } = world.server;
  // Stores a copy of the account with another token before the session ends, so the token that the
  // running game got at its login no longer matches.
  await accounts.keep({ ...(accounts.find(page.uid) ?? expect.fail('no account')), token: 'new' });
  await controls.endSession(page.uid);
  // Waits for the disconnection first. Otherwise the next check could pass on the old connection,
  // before the game has reacted.
  await eventually(() => expect(page.isConnected).toBe(false));
  const restarts = ['douyin', 'huawei', 'vivo'].includes(name);
  await eventually(() => expect([page.isConnected, page.tips.length]).toEqual(restarts ? [false, 1] : [true, 0]));
  expect(page.tips).toEqual(restarts ? ['游戏数据更新，需重启游戏'] : []);
  // These games stay disconnected and ask for a restart, so the login below does not apply to
  // them.
  if (restarts) return;
  await eventually(() => expect(page.game.Socket.isLoggingIn).toBe(false));
  // The response to this login contains no token.
  const { AuthorizeViewController } = await import('#platform/front/AuthorizeViewController');
  await new AuthorizeViewController().login();
  // Shows that the game can still upload after a login whose response had no token.
  await play(page);
});

test("rejects with the runtime's reason if its login fails", async () => {
  // The reason that the runtime gives must reach the caller of `openPage` and not be lost during
  // the start.
  const app = miniGame('wechat', { calls: { login: no(-3) } });
  await expect(world.openPage(undefined, app)).rejects.toThrow('no: -3');
});

/** Requests that run on the phone while it logs in again. */
const UNFINISHED: readonly [what: string, prepare: (phone: GamePage) => Promise<void>][] = [
  ['no unfinished request', async () => {}],
  [
    'an unfinished request for paid orders',
    async (phone) => {
      await preparePurchases(phone);
      const { Pay } = phone.game.SDKManager;
      vi.spyOn(Pay, 'hasPay', 'get').mockReturnValue(true);
      // Must be set before the refresh. Without a response, the request stays in the queue while
      // the phone is suspended and logs in again.
      world.server.controls.loseNextResponse(EnMid.MID_NC_IAP_SEARCH_BILL_ORDER);
      Pay.orders.refresh();
      await eventually(() => expect(phone.game.SaveUserDataRequestQueue.isProcessing).toBe(true));
    },
  ],
  [
    'a save during the login',
    async ({ game: { PlayerManager } }) => {
      const compare = PlayerManager.queryLatestUserData;
      // Starts a save directly before the game compares its data with the server's, the moment at
      // which an old save could overwrite a newer one.
      vi.spyOn(PlayerManager, 'queryLatestUserData').mockImplementation((announce) => {
        PlayerManager.forceSync();
        return compare(announce);
      });
    },
  ],
];

describe.each(['wechat', 'douyin'] as const)('%s: a phone that logs in again automatically', (name) => {
  test.each(UNFINISHED)('accepts the newer save of a tablet, with %s', async (_what, prepare) => {
    const [store, app] = [new MemoryStore(), miniGame(name, LOGINS[name])];
    const phone = await world.openPage(store, app);
    await play(phone);
    // Runs before the phone is suspended, so its request is still unfinished when the tablet takes
    // over.
    await prepare(phone);
    phone.suspend();
    await world.server.controls.endSession(phone.uid);
    world.server.controls.forwardClock(60);
    const tablet = await world.openPage(new MemoryStore(), app);
    const coins = await play(tablet);
    tablet.close();
    phone.resume();
    await eventually(() => expect(phone.game.Socket.isOver).toBe(true));
    // An upload that is still waiting could replace the tablet's save after the check. The phone
    // therefore closes only when its queue is idle.
    await eventually(() => expect(phone.game.SaveUserDataRequestQueue.isProcessing).toBe(false));
    phone.close();
    // The phone's store still comes from the older session. The tablet's coins must win over it.
    expect((await world.openPage(store, app)).amount(ResourceType.Coin)).toBe(coins);
  });
});

test.each(NAMES)('%s: leaves the session to the phone on which the player has continued', async (name) => {
  const app = miniGame(name, LOGINS[name]);
  const first = await world.openPage(new MemoryStore(), app);
  first.suspend();
  world.server.controls.cutConnection(first.uid);
  const current = await world.openPage(new MemoryStore(), app);
  first.resume();
  // The first phone must stop with exactly one message and not log in again, which would take the
  // session away from the current phone.
  await eventually(() => expect([first.game.Socket.isOver, first.tips]).toEqual([true, ['游戏数据更新，需重启游戏']]));
  // A completed upload proves that the current phone still has a working session after the other
  // one has come back.
  await play(current);
  expect(current.tips).toEqual([]);
});
