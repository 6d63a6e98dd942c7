import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ResourceType } from '#framework/ResourceDefine';
import { MemoryStore } from '#hosts/headless/HeadlessHost';
import { EnErrorCode } from '#schema/apiMsg';
import { EnMid } from '#schema/pb';
import type { ExchangeCodeViewController } from '#social/code/ExchangeCodeViewController';
import type { InviteViewController } from '#social/invite/InviteViewController';
import type { MailViewController } from '#social/mail/MailViewController';
import type { NoticeViewController } from '#social/notice/NoticeViewController';
import { readConfig } from '#tools/schema/packConfig';
import { GameServer } from '../GameServer';
import { eventually } from '../testing/eventually';
import { TestPlayer } from '../testing/TestPlayer';
import { GamePage } from './GamePage';
import { openTill } from './openTill';

/* Mails, codes and invitations: whatever gets lost between game and server, each is paid once. */

const { Diamond } = ResourceType;
const TAKE = EnMid.MID_NC_TAKE_EMAIL;
const GIFT = { title: 'Gift', content: 'For you', rewards: '1202301' };
const tables = readConfig(['content/tables']);
const diamondsIn = (bundle: string): number => {
  const row = tables.propss.find(({ id }) => id === bundle);
  return row?.item1 === String(Diamond) ? (row.itemnum1 ?? 0) : 0;
};

let folder: string;
let server: GameServer;
let store: MemoryStore;
let pages: GamePage[];

beforeEach(async () => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  server = new GameServer({ dataFolder: folder });
  store = new MemoryStore();
  pages = [];
  await server.start();
});

afterEach(async () => {
  for (const page of pages) page.crash();
  await server.stop();
  rmSync(folder, { recursive: true });
});

interface Player {
  readonly page: GamePage;
  readonly mails: MailViewController;
  readonly codes: ExchangeCodeViewController;
  readonly invites: InviteViewController;
  readonly notices: NoticeViewController;
  /** Why codes were refused. */
  readonly refusals: unknown[];
}

/** Letters come to those who have built something. */
async function settleIn(page: GamePage): Promise<void> {
  const { userData } = page.save;
  if (userData.playerData.level > 1) return;
  userData.playerData.level = 2;
  page.game.PlayerManager.forceSync();
  const { version } = userData;
  await eventually(() => expect(server.accounts.find(page.uid)?.save.version).toBeGreaterThanOrEqual(version));
}

async function open(device = store): Promise<Player> {
  const page = await GamePage.open({ address: server.address, store: device, speed: 10, tables });
  pages.push(page);
  await openTill(page);
  await settleIn(page);
  const { MailViewController } = await import('#social/mail/MailViewController');
  const { ExchangeCodeViewController } = await import('#social/code/ExchangeCodeViewController');
  const { InviteViewController } = await import('#social/invite/InviteViewController');
  const { NoticeViewController } = await import('#social/notice/NoticeViewController');
  const mails = new MailViewController();
  const notices = new NoticeViewController();
  const codes = new ExchangeCodeViewController();
  const invites = new InviteViewController();
  page.controllers.set('MailViewController', mails);
  const refusals: unknown[] = [];
  codes.invokeViewMethod = (...[, code]: readonly unknown[]) => void refusals.push(code);
  for (const each of [mails, codes, invites, notices]) {
    each.init();
    each.gameStart();
  }
  return { page, mails, codes, invites, notices, refusals };
}

const diamonds = ({ page }: Player): number => page.amount(Diamond);
const openMails = ({ page }: Player) => server.accounts.find(page.uid)?.social.mails.map(({ title }) => title);
const gift = ({ mails }: Player) => mails.mailDatas.find(({ title }) => title === GIFT.title) ?? expect.fail('No gift');

/** A player whose letters are taken, with one gift more. */
async function withGift(): Promise<Player> {
  const player = await open();
  await eventually(() => expect(player.mails.mailDatas.length).toBeGreaterThan(0));
  await player.mails.rewardAllMail();
  await eventually(() => expect(openMails(player)).toEqual([]));
  server.controls.writeMail(player.page.uid, GIFT);
  expect(await player.mails.updateMail()).toBe(true);
  return player;
}

test('a newcomer is greeted, and what was taken is closed at the server', async () => {
  const player = await open();
  const before = diamonds(player);
  await eventually(() => expect(player.mails.getMailRedDotVisible()).toBe(true));
  await player.mails.rewardAllMail();
  await player.mails.rewardAllMail();
  expect([diamonds(player) - before, player.mails.getMailRedDotVisible()]).toEqual([diamondsIn('1202301'), false]);
  await eventually(() => expect(openMails(player)).toEqual([]));
  await player.mails.updateMail();
  expect(player.page.save.userResData.getOrderIdsByType(1)).toEqual([]);
});

test('what the game asks for at its start comes though the first answers get lost', async () => {
  for (const mid of [EnMid.MID_NC_EMAIL_LIST, EnMid.MID_NC_FRIEND_INVITE_DATA]) server.controls.loseNextAnswer(mid);
  const { mails, invites } = await open();
  await eventually(() => expect([mails.getMailRedDotVisible(), invites.requested]).toEqual([true, true]));
});

test.each([
  ['its answer gets lost', () => server.controls.loseNextAnswer(TAKE)],
  ['the server refuses', () => server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, TAKE)],
  ['the connection is cut', (uid: string) => server.controls.cut(uid)],
])('a mail that was taken and deleted while %s is never paid again', async (_what, happens) => {
  const player = await withGift();
  const before = diamonds(player);
  happens(player.page.uid);
  await player.mails.takeMails([gift(player)]);
  await eventually(async () => {
    player.mails.deleteAllRewardMailData();
    await player.mails.updateMail();
    await player.mails.rewardAllMail();
    expect(openMails(player)).toEqual([]);
  });
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('without a connection all mails can be taken that are known to be new, whatever else lies in the list', async () => {
  const player = await withGift();
  const before = diamonds(player);
  // Taken long ago: the server speaks of it no more.
  const old = player.mails.mailDatas.find((mail) => mail.isReward()) ?? expect.fail('No mail was taken');
  Object.assign(old, { id: 'old' });
  vi.spyOn(player.mails, 'requestMailDatas').mockRejectedValue(new Error('No connection'));
  await player.mails.rewardAllMail();
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('a page that ends before its save arrived has both the gift and the receipt, or neither', async () => {
  const player = await withGift();
  const before = diamonds(player);
  await player.mails.takeMails([gift(player)]);
  player.page.crash();
  const again = await open();
  await eventually(() => expect(again.mails.mailDatas.length).toBeGreaterThan(0));
  await again.mails.updateMail();
  await again.mails.rewardAllMail();
  expect(diamonds(again) - before).toBe(diamondsIn(GIFT.rewards));
  await eventually(() => expect(openMails(again)).toEqual([]));
});

test('what another device has taken cannot be taken here, though this one still knows it as new', async () => {
  const phone = await withGift();
  phone.mails.serialization();
  phone.page.close();
  const other = new MemoryStore();
  for (const [key, value] of store.values) other.set(key, value);
  const tablet = await open(other);
  const before = diamonds(tablet);
  await tablet.mails.updateMail();
  await tablet.mails.takeMails([gift(tablet)]);
  await eventually(() => expect(openMails(tablet)).toEqual([]));
  await tablet.mails.updateMail();
  tablet.page.close();

  server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_EMAIL_LIST);
  const back = await open();
  expect(await back.mails.updateMail()).toBe(false);
  expect([gift(back).isReward(), diamonds(back) - before]).toEqual([false, diamondsIn(GIFT.rewards)]);
  await back.mails.takeMails([gift(back)]);
  expect([gift(back).isReward(), diamonds(back) - before]).toEqual([true, diamondsIn(GIFT.rewards)]);
});

test('a notice pays once, however often the server fails to hear of it', async () => {
  const notice = { id: 'n1', title: 'News', content: '', style: 0, state: 0, noticeType: 0, bgImg: '' };
  server.controls.setNotices([{ ...notice, rewards: GIFT.rewards }]);
  const heard = vi.spyOn(server.faults, 'takeRefusal');
  const told = () => heard.mock.calls.filter(([mid]) => mid === EnMid.MID_NC_TAKE_NOTICE).length;
  const taken = ({ page }: Player) => server.accounts.find(page.uid)?.social.takenNotices;
  let player = await open();
  const before = diamonds(player);
  for (let start = 0; start < 4; start++) {
    const isHeard = start === 3;
    if (!isHeard) server.controls.refuseNext(EnErrorCode.CODE_SYSTEM_ERROR, EnMid.MID_NC_TAKE_NOTICE);
    await player.notices.requestNoticeData();
    const { firstNotice } = player.notices;
    expect(firstNotice?.isRewarded()).toBe(start > 0);
    if (firstNotice) player.notices.take(firstNotice);
    await eventually(() => expect(told()).toBe(start + 1));
    if (isHeard) await eventually(() => expect(taken(player)).toEqual(['n1']));
    player.page.close();
    player = await open();
  }
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('a code pays once into the save as it is now, and every refusal has its reason', async () => {
  const player = await open();
  const { codes, refusals, page } = player;
  const write = server.controls.writeCode.bind(server.controls);
  write('TEA', { rewards: GIFT.rewards, uses: 1, kind: 'drinks' });
  write('MILK', { rewards: GIFT.rewards, kind: 'drinks' });
  write('OLD', { rewards: GIFT.rewards, days: 1 });
  write('FULL', { rewards: GIFT.rewards, uses: 1 });
  server.controls.forwardClock(2 * 86_400);
  const other = await open(new MemoryStore());
  expect(await other.codes.requestCdKeyReward('FULL')).toBe(true);

  // Spent since the last upload: it must not come back with the server's save.
  page.save.userResData.minusResource(Diamond, 3);
  const before = diamonds(player);
  server.controls.loseNextAnswer(EnMid.MID_NC_CD_KEY_REWARD);
  for (const code of ['TEA', ' tea ', 'TEA', 'MILK', 'OLD', 'FULL', 'NONE']) await codes.requestCdKeyReward(code);
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
  expect(refusals).toEqual([undefined, 4622, 4624, 4621, 4623, 4620]);
});

test('a code that is typed while the connection comes back is paid once', async () => {
  const player = await open();
  const { codes, page } = player;
  server.controls.writeCode('TEA', { rewards: GIFT.rewards });
  const before = diamonds(player);
  const { services } = page.game;
  const { createRoomClient: openRooms } = services;
  const typed = new Promise<boolean>((resolve) => {
    services.createRoomClient = (...address) => {
      const rooms = openRooms?.(...address) ?? expect.fail('No rooms');
      const reconnect = (token: string) => {
        resolve(codes.requestCdKeyReward('TEA'));
        return rooms.reconnect(token);
      };
      return { ...rooms, reconnect };
    };
  });
  server.controls.cut(page.uid);
  expect(await typed).toBe(true);
  expect(diamonds(player) - before).toBe(diamondsIn(GIFT.rewards));
});

test('a friend who comes by a link counts once, and a milestone pays once', async () => {
  const host = await open();
  const newcomer = { inviteUid: host.page.uid };
  // His page gives up its first login, which comes too late, and tries again.
  await new TestPlayer(server.address).join(newcomer);
  const friend = await new TestPlayer(server.address).join(newcomer);
  await friend.save();
  // The same friend again, and the host by his own link.
  await friend.join(newcomer);
  // He has deleted his account, and begins anew by the same link.
  await server.controls.deleteAccount(friend.uid);
  await (await new TestPlayer(server.address).join(newcomer)).save();
  const before = diamonds(host);
  await host.invites.requestInviteRewardDatas();
  const [first, second] = host.invites.inviteDatas;
  expect([host.invites.inviteCount, host.invites.canReward(), first?.id, second?.id]).toEqual([
    1,
    true,
    '480001',
    '480002',
  ]);
  server.controls.loseNextAnswer(EnMid.MID_NC_GET_FRIEND_INVITE_REWARD);
  const claims: boolean[] = [];
  for (const id of ['480001', '480001', '480001', '480002'])
    claims.push(await host.invites.requestGetInviteRewards([id]));
  expect([claims, diamonds(host) - before]).toEqual([[false, true, false, false], diamondsIn('1202301')]);
  expect(host.invites.hadRewarded('480001')).toBe(true);
});
