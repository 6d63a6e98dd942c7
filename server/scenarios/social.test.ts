/*
 * Operates the game's controllers for mails, notices, gift codes and invitations against a
 * `GameServer` that is started anew for each test. `open` starts a page, prepares its save and
 * returns it as a `Player` with running controllers, and `withGift` goes on until one gift is the
 * only mail on the server. The tests then disturb requests through `server.controls` and compare
 * the gained diamonds with `diamondsIn`. A `Player` belongs to one page, so a test that reloads
 * has to go on with the result of a new `open`.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OrderType, ResourceType } from '#framework/constants/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import type { ExchangeCodeViewController } from '#social/code/ExchangeCodeViewController';
import type { InviteViewController } from '#social/invite/InviteViewController';
import type { MailViewController } from '#social/mail/MailViewController';
import type { NoticeViewController } from '#social/notice/NoticeViewController';
import { readConfig } from '#tools/schema/packConfig';
import { GameServer } from '../GameServer';
import { answerStrictly } from '../testing/answerStrictly';
import { eventually } from '../testing/eventually';
import { TestPlayer } from '../testing/TestPlayer';
import { GamePage, LOSS_DETECTION_MS } from './GamePage';
import { preparePurchases } from './preparePurchases';

/*
 * Mails, announcements, gift codes and invitations when requests are refused or responses are lost. Each reward must be
 * granted once.
 */

const { Diamond } = ResourceType;
const TAKE = EnMid.MID_NC_TAKE_EMAIL;
const GIFT = { title: 'Gift', content: 'For you', rewards: '1202301' };
/**
 * The pages receive the same tables, so the expected amounts and the rewards in the game have one
 * source.
 */
const tables = readConfig(['content/tables']);
/**
 * Looks only at the first item of the bundle. The result is 0 if the bundle is unknown, if its
 * first item is not diamonds or if the count is missing, so bundles for these tests need their
 * diamonds in first place.
 */
const diamondsIn = (bundle: string): number => {
  const row = tables.propss.find(({ id }) => id === bundle);
  return row?.item1 === String(Diamond) ? (row.itemnum1 ?? 0) : 0;
};

/** The game's clock runs faster than real time by this factor. */
const SPEED = 10;

let folder: string;
let server: GameServer;
let store: MemoryStore;
let pages: GamePage[];

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  server = new GameServer({
    dataFolder: folder,
    lossDetectionMs: LOSS_DETECTION_MS / SPEED,
    adaptHandler: answerStrictly,
  });
  store = new MemoryStore();
  pages = [];
  await server.start();
});

afterEach(async () => {
  for (const page of pages) page.crash();
  await server.stop();
  rmSync(folder, { recursive: true });
});

/**
 * A page together with the controllers that work on its save.
 */
interface Player {
  readonly page: GamePage;
  readonly mails: MailViewController;
  readonly codes: ExchangeCodeViewController;
  readonly invites: InviteViewController;
  readonly notices: NoticeViewController;
  /** Error codes of gift codes that were not accepted. undefined if there was no response. */
  readonly refusals: unknown[];
}

/** Raises the player to level 2, because the server sends the welcome letter only from this level. */
async function reachLevel2(page: GamePage): Promise<void> {
  const { userData } = page.save;
  // A player who comes back with a saved level needs no upload here. This matters for tests that
  // open a page while uploads are refused.
  if (userData.playerData.level > 1) return;
  userData.playerData.level = 2;
  page.game.PlayerManager.forceSync();
  // Read after the sync was forced. The server may already have a later version, so the check
  // below accepts higher numbers.
  const { version } = userData;
  await eventually(() => expect(server.accounts.find(page.uid)?.save.version).toBeGreaterThanOrEqual(version));
}

/**
 * The default is evaluated at each call and is therefore the store of the current test. Pass
 * another store to act as a different device.
 */
async function open(device = store): Promise<Player> {
  const page = await GamePage.open({ address: server.address, store: device, speed: SPEED, tables });
  pages.push(page);
  await preparePurchases(page);
  await reachLevel2(page);
  const { MailViewController } = await import('#social/mail/MailViewController');
  const { ExchangeCodeViewController } = await import('#social/code/ExchangeCodeViewController');
  const { InviteViewController } = await import('#social/invite/InviteViewController');
  const { NoticeViewController } = await import('#social/notice/NoticeViewController');
  const mails = new MailViewController();
  const notices = new NoticeViewController();
  const codes = new ExchangeCodeViewController();
  const invites = new InviteViewController();
  // Entered under its name in the page's controllers, unlike the other three.
  page.controllers.set('MailViewController', mails);
  const refusals: unknown[] = [];
  // Replaces the call to the view with a recorder. It skips the first argument and keeps the
  // second, the error code.
  codes.invokeViewMethod = (...[, code]: readonly unknown[]) => void refusals.push(code);
  // Runs after the recorder is in place, so that no call to the view is missed during the start.
  for (const each of [mails, codes, invites, notices]) {
    each.init();
    each.gameStart();
  }
  return { page, mails, codes, invites, notices, refusals };
}

const diamonds = ({ page }: Player): number => page.amount(Diamond);
/**
 * The titles of the mails that the server still keeps. A taken mail disappears here only after the
 * server has removed it.
 */
const openMails = ({ page }: Player) => server.accounts.find(page.uid)?.social.mails.map(({ title }) => title);
/**
 * Needs only the mail controller, so a test that has unpacked a `Player` can call it too.
 */
const gift = ({ mails }: Pick<Player, 'mails'>) =>
  mails.mailDatas.find(({ title }) => title === GIFT.title) ?? expect.fail('No gift');

/** Creates a player who has taken all automatic letters and then gets one mail with a reward. */
async function withGift(): Promise<Player> {
  const player = await open();
  // The welcome letter arrives some time after the start, so it has to be awaited before it can be
  // taken.
  await eventually(() => expect(player.mails.mailDatas.length).toBeGreaterThan(0));
  await player.mails.rewardAllMail();
  // The gift is written only when the server's list is empty. Otherwise a late letter could change
  // the diamonds that a test counts.
  await eventually(() => expect(openMails(player)).toEqual([]));
  server.controls.writeMail(player.page.uid, GIFT);
  expect(await player.mails.updateMail()).toBe(true);
  return player;
}

test('sends a welcome letter, and removes taken mails from the server', async () => {
  const player = await open();
  const before = diamonds(player);
  await eventually(() => expect(player.mails.getMailRedDotVisible()).toBe(true));
  await player.mails.rewardAllMail();
  // The second call must grant nothing. The difference below would otherwise be twice the bundle.
  await player.mails.rewardAllMail();
  expect([diamonds(player) - before, player.mails.getMailRedDotVisible()]).toEqual([diamondsIn('1202301'), false]);
  await eventually(() => expect(openMails(player)).toEqual([]));
  // The save keeps the ids of the 50 mails that were taken last, so that no other device takes them again.
  const { userResData } = player.page.save;
  for (let i = 0; i < 60; i++) userResData.addOrderId(OrderType.Mail, `taken${i}`);
  await player.mails.updateMail();
  // Of the 60 ids, `taken0` to `taken9` and the older id of the letter are dropped, and `taken10`
  // to `taken59` remain in order.
  expect(userResData.getOrderIdsByType(OrderType.Mail)).toEqual(Array.from({ length: 50 }, (_, i) => `taken${i + 10}`));
});

test('repeats the requests of the start if their responses were lost', async () => {
  // Set before `open`, because the controllers send these requests when they start.
  for (const mid of [EnMid.MID_NC_EMAIL_LIST, EnMid.MID_NC_FRIEND_INVITE_DATA]) server.controls.loseNextResponse(mid);
  const { mails, invites } = await open();
  await eventually(() => expect([mails.getMailRedDotVisible(), invites.requested]).toEqual([true, true]));
});

test.each([
  ['the answer is lost', () => server.controls.loseNextResponse(TAKE)],
  ['the server refuses the request', () => server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, TAKE)],
  ['the connection is lost', (uid: string) => server.controls.cutConnection(uid)],
])("grants a mail's reward once if the player takes and deletes it while %s", async (_what, happens) => {
  const player = await withGift();
  const before = diamonds(player);
  happens(player.page.uid);
  await player.mails.claimMails([gift(player)]);
  // Behaves like a player who keeps deleting, refreshing and taking mails until the server has
  // none left. Each round is another chance for a second grant, which the final check would
  // reveal.
  await eventually(async () => {
    player.mails.deleteAllRewardMailData();
    await player.mails.updateMail();
    await player.mails.rewardAllMail();
    expect(openMails(player)).toEqual([]);
  });
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('grants all new mails without a connection', async () => {
  const player = await withGift();
  const before = diamonds(player);
  // This mail was taken earlier, so the server does not list it any more.
  const old = player.mails.mailDatas.find((mail) => mail.isReward()) ?? expect.fail('No mail was taken');
  Object.assign(old, { id: 'old' });
  // Only the request for the list fails, so the controller has to work with the mails it already
  // knows.
  vi.spyOn(player.mails, 'requestMailDatas').mockRejectedValue(new Error('No connection'));
  await player.mails.rewardAllMail();
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('grants the reward of a mail that the server has listed only once', async () => {
  const player = await withGift();
  const before = diamonds(player);
  const account = server.accounts.find(player.page.uid) ?? expect.fail('No account');
  // Removes the mails on the server after the page has received them. The rest of the account
  // stays as it is.
  await server.accounts.keep({ ...account, social: { ...account.social, mails: [] } });
  // The first tap has to grant the reward although the mail is gone from the server, and the
  // second must not repeat it.
  for (let tap = 0; tap < 2; tap++) {
    await player.mails.updateMail();
    await player.mails.rewardAllMail();
  }
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test("grants a mail's reward once if the page crashes before the upload", async () => {
  const player = await withGift();
  const before = diamonds(player);
  await player.mails.claimMails([gift(player)]);
  // Nothing waits for an upload after the claim. Whether the reward was stored or is claimed again
  // after the reload, the sum must be one bundle.
  player.page.crash();
  const again = await open();
  await eventually(() => expect(again.mails.mailDatas.length).toBeGreaterThan(0));
  await again.mails.updateMail();
  await again.mails.rewardAllMail();
  expect(diamonds(again) - before).toBe(diamondsIn(GIFT.rewards));
  await eventually(() => expect(openMails(again)).toEqual([]));
});

test('keeps a mail on the server until the save with its reward has arrived there', async () => {
  const { page, mails } = await withGift();
  // Keeps the claim from starting an upload, so that the reward exists only on the page.
  vi.spyOn(page.game.PlayerManager, 'sync').mockImplementation(() => {});
  await mails.claimMails([gift({ mails })]);
  // Puts the reward into the local save before the crash, from which the next page takes it.
  await eventually(() => expect(page.game.PlayerManager.synchronizeUserData()).toBe(true));
  page.crash();
  // Twenty refusals are meant to outlast the repeated uploads during the wait below. Any that are
  // left over are cleared later.
  for (let upload = 0; upload < 20; upload++)
    server.controls.refuseNext(EnErrorCode.CODE_FAIL, EnMid.MID_NC_USER_SAVE_DATA);
  const again = await open();
  await again.mails.updateMail();
  // Gives the page 300 real milliseconds, or 3 seconds of game time, in which it could remove the
  // mail too early.
  await new Promise((resolve) => setTimeout(resolve, 300));
  // On the page the mail counts as taken, but the server must keep it while it lacks the save with
  // the reward.
  expect([gift(again).isReward(), openMails(again)]).toEqual([true, [GIFT.title]]);

  // From now on uploads succeed, so the mail may leave the server.
  server.faults.clear();
  await again.mails.updateMail();
  await eventually(() => expect(openMails(again)).toEqual([]));
});

test('refuses a mail that was taken on another device', async () => {
  const phone = await withGift();
  // Stores the phone's list with the gift still open, so that the phone finds it again at the next
  // start.
  phone.mails.serialization();
  phone.page.close();
  const other = new MemoryStore();
  // The copy gives the tablet the same player, but later writes on one device do not reach the
  // other.
  for (const [key, value] of store.values) other.set(key, value);
  const tablet = await open(other);
  const before = diamonds(tablet);
  await tablet.mails.updateMail();
  await tablet.mails.claimMails([gift(tablet)]);
  await eventually(() => expect(openMails(tablet)).toEqual([]));
  await tablet.mails.updateMail();
  // The server's save must contain the taken mail before the phone starts again, since that is how
  // the phone learns of it.
  await tablet.page.game.PlayerManager.upload();
  tablet.page.close();

  // Without a new list, the phone has to work with its old one, in which the gift is still open.
  server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_EMAIL_LIST);
  const back = await open();
  expect(await back.mails.updateMail()).toBe(false);
  expect([gift(back).isReward(), diamonds(back) - before]).toEqual([false, diamondsIn(GIFT.rewards)]);
  await back.mails.claimMails([gift(back)]);
  // The claim marks the mail as taken, but the diamonds stay at one bundle, because the tablet has
  // already received them.
  expect([gift(back).isReward(), diamonds(back) - before]).toEqual([true, diamondsIn(GIFT.rewards)]);
});

test('grants the reward of a notice once, even if the server refuses the request several times', async () => {
  const notice = { id: 'n1', title: 'News', content: '', style: 0, state: 0, noticeType: 0, bgImg: '' };
  server.controls.setNotices([{ ...notice, rewards: GIFT.rewards }]);
  const heard = vi.spyOn(server.faults, 'takeRefusal');
  // Counts how often the request has reached the server, refused or not, because the server asks
  // for a refusal each time.
  const told = () => heard.mock.calls.filter(([mid]) => mid === EnMid.MID_NC_TAKE_NOTICE).length;
  const taken = ({ page }: Player) => server.accounts.find(page.uid)?.social.takenNotices;
  let player = await open();
  const before = diamonds(player);
  for (let start = 0; start < 4; start++) {
    // The starts 0, 1 and 2 are refused, and start 3 is accepted.
    const isHeard = start === 3;
    if (!isHeard) server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_TAKE_NOTICE);
    await player.notices.requestNoticeData();
    const { firstNotice } = player.notices;
    // False only at the first start. Later the save already contains the reward, although the
    // server has not accepted the request yet.
    expect(firstNotice?.isRewarded()).toBe(start > 0);
    // Also called for a notice that is already rewarded. It has to inform the server again without
    // granting anything.
    if (firstNotice) player.notices.take(firstNotice);
    await eventually(() => expect(told()).toBe(start + 1));
    if (isHeard) await eventually(() => expect(taken(player)).toEqual(['n1']));
    player.page.close();
    player = await open();
  }
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('grants a gift code once and shows the reason of each refusal', async () => {
  const player = await open();
  const { codes, refusals, page } = player;
  const write = server.controls.writeCode.bind(server.controls);
  // `TEA` and `MILK` share a kind, `OLD` is valid for one day, and `FULL` can be used once in
  // total.
  write('TEA', { rewards: GIFT.rewards, uses: 1, kind: 'drinks' });
  write('MILK', { rewards: GIFT.rewards, kind: 'drinks' });
  write('OLD', { rewards: GIFT.rewards, days: 1 });
  write('FULL', { rewards: GIFT.rewards, uses: 1 });
  // Moves the clock by 172,800 seconds, which is two days, so `OLD` has expired.
  server.controls.forwardClock(2 * 86_400);
  const other = await open(new MemoryStore());
  // Another player on another device uses up `FULL`.
  expect(await other.codes.requestCdKeyReward('FULL')).toBe(true);

  // The player spends diamonds after the last upload. The server save must not bring them back.
  page.save.userResData.minusResource(Diamond, 3);
  // Taken after the 3 diamonds were spent, so the difference would be too large if the server's
  // save brought them back.
  const before = diamonds(player);
  server.controls.loseNextResponse(EnMid.MID_NC_CD_KEY_REWARD);
  for (const code of ['TEA', ' tea ', 'TEA', 'MILK', 'OLD', 'FULL', 'NONE']) await codes.requestCdKeyReward(code);
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
  // The lost response gives undefined. Then 4622 marks a code used before, where spaces and case
  // do not matter, 4624 a second code of the same kind, 4621 an expired code, 4623 a code that is
  // used up and 4620 an unknown one.
  expect(refusals).toEqual([undefined, 4622, 4622, 4624, 4621, 4623, 4620]);
});

test('grants a gift code once if it is entered while the connection is restored', async () => {
  const player = await open();
  const { codes, page } = player;
  server.controls.writeCode('TEA', { rewards: GIFT.rewards });
  const before = diamonds(player);
  const { services } = page.game;
  const { createRoomClient: openRooms } = services;
  const typed = new Promise<boolean>((resolve) => {
    // Wraps the connection so that the code is entered at the moment when the page starts to
    // reconnect, before the new connection exists.
    services.createRoomClient = (...address) => {
      const rooms = openRooms?.(...address) ?? expect.fail('No rooms');
      const reconnect = (token: string) => {
        // Resolving with a promise makes `typed` wait for the result of the request.
        resolve(codes.requestCdKeyReward('TEA'));
        return rooms.reconnect(token);
      };
      return { ...rooms, reconnect };
    };
  });
  server.controls.cutConnection(page.uid);
  expect(await typed).toBe(true);
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('counts an invited friend once and grants the reward once', async () => {
  const host = await open();
  // Each `join` with this value acts as opening the host's invitation link.
  const newcomer = { inviteUid: host.page.uid };
  // The response to the first login comes too late, so the game logs in again. This creates a second account.
  await new TestPlayer(server.address).join(newcomer);
  // Only this second account saves its progress, while the first one stays without a save.
  const friend = await new TestPlayer(server.address).join(newcomer);
  await friend.save();
  // The same player opens the link again.
  await friend.join(newcomer);
  // The player deletes the account and creates a new one through the same link.
  await server.controls.deleteAccount(friend.uid);
  await (await new TestPlayer(server.address).join(newcomer)).save();
  const before = diamonds(host);
  await host.invites.requestInviteRewardDatas();
  const [first, second] = host.invites.inviteDatas;
  // Four joins through the link count as one friend, so there is a reward to claim.
  expect([host.invites.inviteCount, host.invites.canReward(), first?.id, second?.id]).toEqual([
    1,
    true,
    '480001',
    '480002',
  ]);
  // Affects only the first of the four claims below. It must still report success and grant the
  // diamonds.
  server.controls.loseNextResponse(EnMid.MID_NC_GET_FRIEND_INVITE_REWARD);
  const claims: boolean[] = [];
  // The claims run one after the other. The two repetitions of `480001` and the claim of `480002`
  // have to return false and add no diamonds.
  for (const id of ['480001', '480001', '480001', '480002'])
    claims.push(await host.invites.requestGetInviteRewards([id]));
  expect([claims, diamonds(host) - before]).toEqual([[true, false, false, false], diamondsIn('1202301')]);
  expect(host.invites.hadRewarded('480001')).toBe(true);
});
