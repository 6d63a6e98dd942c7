/*
 * Plays the game in simulated browser pages against a local `GameServer` and checks that account,
 * save and rewards survive reloads, restarts, lost connections and refused requests. Each test
 * gets a new data folder, server and `MemoryStore`. Pages opened with `open` share that store, so
 * closing one and opening another acts like a reload in the same browser. A typical test changes
 * the save with `play`, waits for the upload with `save` or `isUploaded`, causes a fault through
 * `server.controls` and compares `belongings` from before and after. `open` also registers the
 * page in `pages`, which the teardown needs to find secrets and to end the page.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { inspect } from 'node:util';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GetType } from '#data/enums/GetType';
import { GameSynchronizeKey } from '#framework/constants/GameConst';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import { GameServer } from '../GameServer';
import { SingleRoom } from '../room/SingleRoom';
import { answerStrictly } from '../testing/answerStrictly';
import { eventually } from '../testing/eventually';
import { claimRank } from './claimRank';
import { GamePage, LOSS_DETECTION_MS } from './GamePage';
import { offline } from './offline';
import { SaveTally } from './SaveTally';

const { Coin, Diamond, Power } = ResourceType;
/**
 * The key of the local save in `store`. Tests damage or remove the value under this key, or
 * compare it as a string to find out whether a page has written.
 */
const SAVE = GameSynchronizeKey.UserDataKey;
/** The game's clock runs faster than real time by this factor. */
const SPEED = 10;

let folder: string;
let server: GameServer;
/**
 * The pages of the current test in the order in which they were opened. The test with three tabs
 * relies on this order.
 */
let pages: GamePage[];
let store: MemoryStore;
/** All log lines of the game and the server. */
let lines: unknown[];

beforeEach(async () => {
  lines = [];
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  // Both log levels end in the same array as the log of the pages, so one search for secrets
  // covers them all.
  const log = { info: (line: string) => void lines.push(line), error: (...words: unknown[]) => void lines.push(words) };
  // The loss detection time is divided by `SPEED` so that the server keeps pace with pages whose
  // clock runs ten times faster.
  server = new GameServer({
    dataFolder: folder,
    log,
    lossDetectionMs: LOSS_DETECTION_MS / SPEED,
    adaptHandler: answerStrictly,
  });
  store = new MemoryStore();
  pages = [];
  // The server must run before the first `open`, which passes `server.address` to the page.
  await server.start();
});

afterEach(async () => {
  // This comes first because it reads sessions and accounts that the following steps end. The
  // limits are raised because `inspect` otherwise cuts off deep objects, long arrays and long
  // strings, and a token could be in the part left out.
  expectNoSecretIn(inspect(lines, { depth: 12, maxArrayLength: null, maxStringLength: null }));
  // Tests may have closed or crashed a page already, so `crash` must tolerate pages that have
  // ended.
  for (const page of pages) page.crash();
  await server.stop();
  rmSync(folder, { recursive: true });
});

function expectNoSecretIn(text: string): void {
  // Only the part of a reconnect token after the colon counts as secret: of `abc:xyz`, the log
  // must not contain `xyz`. Undefined entries are dropped because `includes` would convert them
  // and search for the word "undefined".
  const secrets = pages.flatMap(({ game, uid }) => {
    // The fallback is for pages whose account no longer exists. They contribute no token.
    const { token } = server.accounts.find(uid) ?? {};
    return [token, game.Socket.session?.reconnectToken.split(':')[1]].filter((secret) => secret !== undefined);
  });
  expect(secrets.filter((secret) => text.includes(secret))).toEqual([]);
  // Proves that messages were logged at all. With an empty log, the check above would pass without
  // having tested anything.
  expect(text).toContain('NC_USER_DATA');
}

/** Opens the game in the player's browser. All pages of a test share its storage. */
async function open(pressesButtons = false): Promise<GamePage> {
  const page = await GamePage.open({
    address: server.address,
    store,
    speed: SPEED,
    pressesButtons,
    onLog: (words) => void lines.push(words),
  });
  // If the login is refused, the `await` above throws and the page is not registered.
  pages.push(page);
  return page;
}

/**
 * Takes milliseconds of game time: `waitGameTime(5000)` lasts 500 real milliseconds.
 */
const waitGameTime = (milliseconds: number): Promise<void> =>
  new Promise((resolve) => setTimeout(resolve, milliseconds / SPEED));

/** Adds rewards and a piece of furniture to the save. */
function play(page: GamePage): void {
  // One call adds 25 coins, one item 10001 and one object. Tests rely on these amounts, for
  // example when they expect 50 coins after two calls.
  const { resData, unclaimedData, sceneData } = page.save.userData;
  resData.addResource(Coin, 25, GetType.Task);
  unclaimedData.addItem('10001', GetType.Task);
  // The number of objects built so far makes the id unique: the first call in an empty scene
  // builds `object-0`, the next one `object-1`.
  sceneData.buildObject(`object-${sceneData.allBuiltObjectIds.length}`);
  // Starts the synchronization without waiting for it. A test that needs the result on the server
  // has to wait with `save` or `isUploaded`.
  page.game.PlayerManager.forceSync();
}

/**
 * The result has to be a snapshot, because tests keep it while the page goes on changing its save.
 */
const belongings = (page: GamePage): object => SaveTally.read(page.save.userData);

/**
 * Reads the account directly from the server, not through the connection of the page. The result
 * is undefined if there is no such account.
 */
const stored = (page: GamePage) => server.accounts.find(page.uid)?.save;

/**
 * Only waits and never starts an upload, unlike `save`. Use it where the game has to upload
 * without further help from the test.
 */
const isUploaded = (page: GamePage): Promise<void> =>
  eventually(() => expect(stored(page)?.version).toBe(page.save.userData.version));

/** Saves until the server has the current version. */
const save = (page: GamePage): Promise<void> =>
  eventually(() => {
    // Read again at each attempt, because the version and the busy state change while the test
    // waits.
    const { isBusy, userData } = page.save;
    // A new sync is forced only when none is running. Version 0 needs one even if the server has
    // the same number, since equal versions would otherwise end the wait before anything was
    // uploaded.
    if (!isBusy && (userData.version === 0 || stored(page)?.version !== userData.version)) {
      page.game.PlayerManager.forceSync();
    }
    // Reads `isBusy` and the server's version anew, because `forceSync` may have changed them. If
    // an upload has just started, this fails and the next attempt checks again.
    expect([page.save.isBusy, stored(page)?.version]).toEqual([false, userData.version]);
  });

test('creates an account for a new player and uploads the save', async () => {
  const page = await open();
  play(page);
  await save(page);
  expect(page.uid).not.toBe('');
  // Equal versions do not prove equal content, so the signature on the server is compared with the
  // hash of the page's snapshot.
  expect(stored(page)?.sign).toBe(page.game.PlayerManager.userDataSnapshotMd5);
});

test('starts with an empty save after the account was deleted', async () => {
  const before = await open();
  // The untouched save serves as the reference, because a new player already owns something, such
  // as 10 diamonds.
  const nothing = belongings(before);
  play(before);
  await save(before);
  expect(await before.save.deleteData()).toBe(true);
  // Changes the save between deletion and closing. These 5 coins must not reach the next start
  // through the local save.
  before.save.userResData.addResource(Coin, 5);
  before.close();
  const after = await open();
  // The uid stays the same although the save starts from the beginning.
  expect([after.uid, belongings(after)]).toEqual([before.uid, nothing]);
});

test('keeps the account of a guest that the server does not find for some time', async () => {
  const before = await open();
  play(before);
  before.save.userData.playerData.level = 20;
  await save(before);
  const kept = [before.uid, belongings(before)];
  before.close();
  // Ends the session, because the game would continue it without a login.
  await server.restart();
  const { accounts } = server;
  // Bound before the spy replaces the method, so that lookups of other players still reach the
  // original.
  const find = accounts.find.bind(accounts);
  // Hides only this player's account. The timer runs after the current synchronous code, so
  // repeated lookups within the same step fail as well.
  const failure = vi.spyOn(accounts, 'find').mockImplementation((uid) => {
    if (uid !== before.uid) return find(uid);
    // The server finds the account again after the refused login.
    setTimeout(() => failure.mockRestore());
    return undefined;
  });
  // The page has to press the button of the prompt by itself, because the test is still waiting
  // for `open` and cannot do it.
  const after = await open(true);
  // Shows that the login was in fact refused. Without this check, the test would also pass if the
  // lookup had never failed.
  expect(after.tips).toContain('UI_account_unknown');
  expect([after.uid, belongings(after)]).toEqual(kept);
});

test.each([
  ['a reload', async () => {}],
  ['a restart of the server', () => server.restart()],
  [
    'a restart and a lost session record',
    async () => {
      await server.restart();
      // Without this record the new page cannot try to continue the old session and has to log in.
      store.remove('com.socket.colysues.reconnect.info');
    },
  ],
])("restores the player's save after %s", async (_what, happens) => {
  const before = await open();
  play(before);
  await save(before);
  const things = belongings(before);
  before.close();
  await happens();
  const after = await open();
  expect(after.uid).toBe(before.uid);
  expect(belongings(after)).toEqual(things);
});

test.each([
  ['is closed', () => server.controls.setMaintenance(true)],
  [
    'requires a new version',
    () => {
      // Queues three refusals, so that the request is still refused if the game repeats it.
      for (let request = 0; request < 3; request++)
        server.controls.refuseNext(EnErrorCode.CODE_CLIENT_NEED_HOT_UPDATE, EnMid.MID_NC_USER_DATA);
    },
  ],
])('shows the reason if the game starts again in an open session, and the server %s', async (_what, happens) => {
  // The first page leaves its session record in the shared store, so the second start meets an
  // open session.
  (await open()).close();
  happens();
  await expect(open()).rejects.toMatchObject({ name: 'LoginRefusedError' });
});

test('connects again without a prompt if the server did not detect the connection loss', async () => {
  const page = await open();
  await save(page);
  // Changes the save just before the cut, so that the upload has to survive the reconnection.
  play(page);
  const things = belongings(page);
  const token = page.game.Socket.session?.reconnectToken;
  // With `true`, the server does not notice the loss and still regards the old connection as open.
  server.controls.cutConnection(page.uid, true);
  // A different reconnect token is the sign that the page has connected again. Only then does it
  // make sense to wait for the upload.
  await eventually(() => expect(page.game.Socket.session?.reconnectToken).not.toBe(token));
  await isUploaded(page);
  expect(belongings(page)).toEqual(things);
  expect(page.tips).toEqual([]);
});

test('keeps everything if the server restarts, which ends the session', async () => {
  const page = await open();
  await save(page);
  // Not awaited yet, so that `play` changes the save while the server is restarting.
  const restarted = server.restart();
  play(page);
  const things = belongings(page);
  await restarted;
  // The prompt says that the game data was updated and the game must be restarted.
  await eventually(() => expect(page.tips).toEqual(['游戏数据更新，需重启游戏']));
  page.close();
  const back = await open();
  expect([back.uid, belongings(back)]).toEqual([page.uid, things]);
  // One more upload shows that the new session accepts saves, not just that the old things are
  // visible.
  await save(back);
});

test('shows a prompt after three failed connections, and continues when the server is back', async () => {
  const page = await open();
  await save(page);
  // Replaced before the connection is cut, so that the very first attempt to reconnect fails too.
  page.game.services.createRoomClient = offline;
  server.controls.cutConnection(page.uid);
  // The prompt says that connecting to the server failed and asks the player to try again.
  await eventually(() => expect(page.tips).toEqual(['连接服务器失败，请重试']));
  play(page);
  const things = belongings(page);
  // The working function must be back before the button is pressed, since the button starts the
  // next attempt.
  page.game.services.createRoomClient = page.game.openRooms;
  page.pressButton();
  await isUploaded(page);
  expect(belongings(page)).toEqual(things);
  // The prompt from before is still the only one.
  expect(page.tips).toHaveLength(1);
});

test('stops a tab if a second one logs in, and lets only the second one save', async () => {
  const first = await open();
  play(first);
  await save(first);
  const second = await open();
  expect(second.uid).toBe(first.uid);
  await eventually(() => expect(first.tips).toEqual(['游戏数据更新，需重启游戏']));
  play(second);
  await save(second);
  // Taken after the second tab has saved. Any later write by the first tab would change this
  // string.
  const copy = store.get(SAVE);
  play(first);
  // Hiding the page gives the stopped tab one more occasion to write its save.
  first.hide();
  // A fixed wait is needed to show that nothing happens: `eventually` would succeed at its first
  // attempt, before a late write.
  await waitGameTime(5000);
  expect(store.get(SAVE)).toBe(copy);
  expect(first.isConnected).toBe(false);
  expect(second.isConnected).toBe(true);
  expect(second.tips).toEqual([]);
});

test('starts a second tab with what was played last in the first one', async () => {
  const first = await open();
  await save(first);
  // No sync is forced here, so the second tab must receive these 5 coins without help from the
  // test.
  first.save.userResData.addResource(Coin, 5, GetType.Task);
  // The second tab is opened first and the first one is read afterwards, so both sides describe
  // the state after the start.
  expect(belongings(await open())).toEqual(belongings(first));
});

test('keeps only the last of three tabs connected if the connection is slow', async () => {
  // The cast gives access to `handleRequest`, which the type of `SingleRoom` does not offer in
  // this form.
  const { prototype } = SingleRoom as unknown as { prototype: { handleRequest(...words: unknown[]): void } };
  const { handleRequest: answer } = prototype;
  // Replacing the method on the prototype affects the rooms of all three tabs. It must be a
  // `function`, because an arrow function would not receive the room as `this`.
  vi.spyOn(prototype, 'handleRequest').mockImplementation(function (this: unknown, ...words) {
    // Delays each answer by 300 real milliseconds, which are 3 seconds for the game.
    setTimeout(() => answer.apply(this, words), 3000 / SPEED);
  });
  for (let tab = 0; tab < 3; tab++) await open();
  await waitGameTime(5000);
  // `isOver` is checked as well, because a page that is merely disconnected might still try to
  // connect again and displace the last tab.
  await eventually(() =>
    expect(pages.map(({ isConnected, game }) => [isConnected, game.Socket.isOver])).toEqual([
      [false, true],
      [false, true],
      [true, false],
    ]),
  );
});

test('keeps the new token of a login during the game when the page is reloaded', async () => {
  const page = await open();
  const firstToken = server.accounts.find(page.uid)?.token;
  const { AuthorizeViewController } = await import('#platform/front/AuthorizeViewController');
  // Logs in a second time while the session is open, which makes the server replace the token.
  await new AuthorizeViewController().loginAtServer({ isSuccess: true });
  page.close();
  const reloaded = await open();
  const { token, oldTokens } = server.accounts.find(page.uid) ?? expect.fail('no account');
  // Exactly one old token means that the reload has not caused a further replacement.
  expect(oldTokens).toEqual([firstToken]);
  expect(reloaded.game.Socket.session?.config.getParameter('token')).toBe(token);
});

test('does not overwrite the save of another tab when a suspended tab continues', async () => {
  const first = await open();
  play(first);
  await save(first);
  // From here on the first tab misses what happens to the shared store until `resume`.
  first.suspend();
  const second = await open();
  play(second);
  // Closed without waiting for an upload, so the local save may be the only place with the latest
  // changes.
  second.close();
  const copy = store.get(SAVE);
  first.resume();
  play(first);
  first.game.PlayerManager.forceSync();
  // Checked at once and again after the wait, to catch both an immediate and a delayed write.
  expect(store.get(SAVE)).toBe(copy);
  await eventually(() => expect(first.tips).toEqual(['游戏数据更新，需重启游戏']));
  await waitGameTime(5000);
  expect(store.get(SAVE)).toBe(copy);
});

test('continues if an old tab has overwritten the local save', async () => {
  const page = await open();
  await save(page);
  // Imitates a write by another tab: both the save and the entry that goes with it change behind
  // this page's back.
  store.set(`${SAVE}-page`, 'the other tab');
  store.set(SAVE, '{}');
  play(page);
  // `object-0` comes from the `play` above, so its presence shows that the page has replaced the
  // foreign content.
  await eventually(() => expect(store.get(SAVE)).toContain('object-0'));
  await save(page);
  expect([page.tips, page.isConnected]).toEqual([[], true]);
});

test.each([
  ['', () => {}],
  [' and the connection was lost meanwhile', (page: GamePage) => server.controls.cutConnection(page.uid)],
])('uploads the changes of a hidden page when it is visible again%s', async (_when, happens) => {
  const page = await open();
  await save(page);
  play(page);
  page.hide();
  // The page's version must be ahead of the server's. Otherwise there would be nothing left to
  // upload when the page is shown.
  await eventually(() => expect(stored(page)?.version).toBeLessThan(page.save.userData.version));
  happens(page);
  await waitGameTime(30_000);
  page.show();
  await isUploaded(page);
  expect(page.tips).toEqual([]);
});

test('uploads all changes and gains again after a refused upload', async () => {
  const page = await open();
  await save(page);
  // The spy still calls the original. It records which gains the server books with each upload.
  const uploads = vi.spyOn(server.accounts, 'log');
  server.controls.refuseNext(EnErrorCode.CODE_FAIL, EnMid.MID_NC_USER_SAVE_DATA);
  page.save.userData.resData.addResource(Diamond, 3, GetType.Mail);
  page.game.PlayerManager.forceSync();
  // Waits for the end of the refused upload, so that the next sync starts a new one.
  await eventually(() => expect(page.save.isBusy).toBe(false));
  expect(uploads).not.toHaveBeenCalled();
  page.game.PlayerManager.forceSync();
  await isUploaded(page);
  // Collects the gains of all uploads. The comparison below also checks the length, so 3 diamonds
  // booked twice would fail just like a lost gain.
  const booked = uploads.mock.calls.flatMap(([, , gains]) => gains).filter(({ source }) => source === GetType.Mail);
  expect(booked).toMatchObject([{ id: String(Diamond), change: 3 }]);
});

test.each([
  ['cannot be read', () => store.set(SAVE, '{"userData":{"playerData":')],
  ['is missing', () => store.remove(SAVE)],
])('restores the save from the server if the local save %s', async (_what, happens) => {
  const before = await open();
  play(before);
  await save(before);
  const things = belongings(before);
  before.crash();
  // The local save is damaged only after the page has ended, so that the page cannot write it
  // again.
  happens();
  const after = await open();
  expect(after.uid).toBe(before.uid);
  expect(belongings(after)).toEqual(things);
});

// In the first case the repeated claim is refused, yet the diamonds must arrive. In the second
// case the reconnection must bring them without another claim.
test.each([
  ['the player claims it again', () => expect(claimRank('r1')).rejects.toThrow('CODE_GOT_REWARD')],
  [
    'the connection is lost, too',
    async (page: GamePage) => {
      server.controls.cutConnection(page.uid);
      await eventually(() => expect(page.amount(Diamond)).toBe(40));
    },
  ],
])('grants a reward once if the response was lost and %s', async (_when, happens) => {
  const page = await open();
  await save(page);
  expect(page.amount(Diamond)).toBe(10);
  // The bundle 1204001 contains 30 diamonds.
  const settlement = { activityType: 40, rankType: 2, rank: 1, score: 9, propsId: '1204001' };
  server.controls.settleRanking(page.uid, { ...settlement, sRecordId: 'r1' });
  // The server processes the claim, but the page does not learn the result. The player has 10
  // diamonds and must end with 40, not with 10 or 70.
  server.controls.loseNextResponse(EnMid.MID_NC_RECEIVE_ACTIVITY_RANK_REWARD);
  await expect(claimRank('r1')).rejects.toThrow();
  await happens(page);
  expect(page.amount(Diamond)).toBe(40);
  await save(page);
  await expect(claimRank('r1')).rejects.toThrow('CODE_GOT_REWARD');
  await save(page);
  page.close();
  expect((await open()).amount(Diamond)).toBe(40);
});

test('keeps a reward if the next save is refused', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  // The bundle 1204001 contains 30 diamonds.
  const settlement = { activityType: 40, rankType: 2, rank: 1, score: 9, propsId: '1204001' };
  server.controls.settleRanking(page.uid, { ...settlement, sRecordId: 'r1' });
  await claimRank('r1');
  // Spied on after the claim, so that only requests caused by the refused save are counted.
  const fetched = vi.spyOn(page.game.PlayerManager, 'requestLatestUserData');
  server.controls.refuseNext(EnErrorCode.CODE_INVALID_SYNC_STATE, EnMid.MID_NC_USER_SAVE_DATA);
  page.save.userData.resData.addResource(Coin, 1, GetType.Task);
  page.game.PlayerManager.forceSync();
  await eventually(() => expect(fetched).toHaveBeenCalled());
  // Waits for the promise of the request itself, so that the amounts are read after the server's
  // data has been processed.
  await fetched.mock.results[0]?.value;
  expect([page.amount(Diamond), page.amount(Coin)]).toEqual([before + 30, 1]);
});

test('grants a claim at the first tap after the server has changed the save without a message', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  await save(page);
  // The bundle 1204001 contains 30 diamonds.
  const settlement = { activityType: 40, rankType: 2, rank: 1, score: 9, propsId: '1204001' };
  server.controls.settleRanking(page.uid, { ...settlement, sRecordId: 'r1' });
  // Without a room the server cannot tell the page about the gift, so the page's save is outdated
  // when the claim starts.
  const messages = vi.spyOn(server.sessions, 'room').mockReturnValue(undefined);
  server.controls.giveGoods(page.uid, { [Diamond]: 5 });
  // Restored before the claim, which needs a working session.
  messages.mockRestore();
  await claimRank('r1');
  // 5 diamonds from the gift and 30 from the claim.
  expect(page.amount(Diamond)).toBe(before + 35);
});

test('keeps diamonds that the player gets while a claim is running', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  await save(page);
  // The bundle 1204001 contains 30 diamonds.
  const settlement = { activityType: 40, rankType: 2, rank: 1, score: 9, propsId: '1204001' };
  server.controls.settleRanking(page.uid, { ...settlement, sRecordId: 'r1' });
  server.controls.holdResponses();
  // Not awaited, because the claim cannot finish while responses are held back.
  const claim = claimRank('r1');
  await waitGameTime(1000);
  page.save.userData.resData.addResource(Diamond, 25, GetType.Mail);
  server.controls.releaseResponses();
  await claim;
  // The response must not replace the amount with the server's older one: 30 from the claim and 25
  // from the mail both count.
  expect(page.amount(Diamond)).toBe(before + 30 + 25);
  await save(page);
  page.close();
  expect((await open()).amount(Diamond)).toBe(before + 30 + 25);
});

test.each([
  ['with a working connection', async () => {}],
  ['if the connection is lost just before', async (page: GamePage) => server.controls.cutConnection(page.uid)],
  ['if the answer with the gifts is lost', async () => server.controls.loseNextResponse(EnMid.MID_NC_USER_SAVE_DATA)],
])('delivers gifts from support once %s', async (_when, happens) => {
  const page = await open();
  const before = page.amount(Diamond);
  await save(page);
  await happens(page);
  server.controls.giveGoods(page.uid, { [Diamond]: 10 }, { 10001: 2 });
  play(page);
  await eventually(() => expect(page.amount(Diamond)).toBe(before + 10));
  play(page);
  // Saving twice gives a gift that is delivered again the chance to show up in the amounts.
  await save(page);
  await save(page);
  const things = belongings(page);
  // Two calls of `play` add 2 items and 50 coins. The gift adds 2 more items, hence 4, and 10
  // diamonds.
  expect(things).toMatchObject({ amounts: { [Diamond]: before + 10, 10001: 4, [Coin]: 50 } });
  page.close();
  expect(belongings(await open())).toEqual(things);
});

test('uploads nothing when the server announces a save without news, because it may do so after each upload', async () => {
  const page = await open();
  await save(page);
  server.controls.giveGoods(page.uid, {});
  const { version } = stored(page) ?? expect.fail('There is no save on the server.');
  // Waits until the page has taken over the announced version, so that the pause below begins
  // after the announcement was handled.
  await eventually(() => expect(page.save.lastUpedUserDataVersion).toBe(version));
  await waitGameTime(5000);
  // An upload would have raised the version. If each announcement led to an upload, the two could
  // trigger each other without end.
  expect(stored(page)?.version).toBe(version);
});

test('keeps progress from a connection loss when gifts from support arrive afterwards', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  await save(page);
  page.game.services.createRoomClient = offline;
  server.controls.cutConnection(page.uid);
  for (let gift = 0; gift < 3; gift++) server.controls.giveGoods(page.uid, { [Diamond]: 10 });
  play(page);
  // Read after `play` but before the gifts arrive. The amounts are separated because the diamonds
  // are the one value that may still change.
  const { amounts, ...others } = SaveTally.read(page.save.userData);
  page.game.services.createRoomClient = page.game.openRooms;
  await eventually(() => expect(page.amount(Diamond)).toBe(before + 30));
  await save(page);
  expect(belongings(page)).toEqual({ ...others, amounts: { ...amounts, [Diamond]: before + 30 } });
});

test('keeps progress if the page is closed before gifts from support have arrived', async () => {
  const page = await open();
  const before = page.amount(Diamond);
  await save(page);
  page.game.services.createRoomClient = offline;
  server.controls.cutConnection(page.uid);
  for (let gift = 0; gift < 3; gift++) server.controls.giveGoods(page.uid, { [Diamond]: 10 });
  // Neither synchronized nor uploaded, so these coins depend on what the page stores when it
  // closes.
  page.save.userData.resData.addResource(Coin, 25, GetType.Task);
  page.close();
  const after = await open();
  // Must be checked before `play`, which adds another 25 coins.
  expect(after.amount(Coin)).toBe(25);
  play(after);
  await eventually(() => expect(after.amount(Diamond)).toBe(before + 30));
});

test("uploads the save even if the device's storage is full", async () => {
  // Overrides the method of this one store, which the next test replaces with a new one.
  store.set = () => {
    throw new Error('QuotaExceededError');
  };
  const page = await open();
  play(page);
  await isUploaded(page);
});

// An amount of 0 must not be mistaken for a missing one. Otherwise the starting amount, such as 10
// diamonds, would come back.
test('restores amounts of 0, even in another browser', async () => {
  const page = await open();
  const { resData } = page.save.userData;
  resData.minusResource(Power, resData.getResourceByType(Power));
  resData.minusResource(Diamond, resData.getResourceByType(Diamond));
  await save(page);
  page.crash();
  const reloaded = await open();
  expect([reloaded.amount(Power), reloaded.amount(Diamond)]).toEqual([0, 0]);
  reloaded.crash();
  // Only the save is removed. The rest of the store still leads to the same account, so the
  // amounts must come from the server.
  store.remove(SAVE);
  const elsewhere = await open();
  expect([elsewhere.amount(Power), elsewhere.amount(Diamond)]).toEqual([0, 0]);
});
