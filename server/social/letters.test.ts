/*
 * Runs one game server on a temporary data folder and checks its mails, letters and reward codes
 * through clients on real sockets. The time source given to the server is constant, so time passes
 * only where a test calls `forwardClock`. Clock and events are shared by the tests and carry over
 * from one to the next, so a test creates its own players and computes times from the server's
 * current clock. Tests mostly act through `server.controls` and uploads, then compare the mail
 * list or the stored account.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { letters } from '#content/mails';
import { make } from '#schema/codec';
import { EnMid, NcCdKeyRewardSchema, NcTakeEmailSchema, NsEmailListSchema } from '#schema/pb';
import { GameServer } from '../GameServer';
import { GameTables } from '../GameTables';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const DAY = 86_400;
const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
/** The server's clock starts on 1 March 2027 at noon in UTC+8. The next 12 months contain a 29 February. */
const server = new GameServer({ dataFolder: folder, now: () => Date.UTC(2027, 2, 1, 4) });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

test('sends letters on the right day, once, and removes old ones', async () => {
  server.controls.setEvents([]);
  const player = await new TestPlayer(server.address).join();
  const tested = ['欢迎来到小屋', '谢谢你，邻居', '好久不见', '小屋修好啦', '搬家纪念日'] as const;
  // The server shuffles the list, so the titles are sorted by character code to get a fixed order.
  // Letters outside `tested` are dropped, so other letters that fall due do not disturb the
  // comparison.
  const titles = async () =>
    partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema)
      .emails.map(({ title }) => title)
      .filter((title) => tested.some((each) => each === title))
      .sort();
  const after = (days: number) => {
    server.controls.forwardClock(days * DAY);
    return titles();
  };
  const [welcome, thanks, back, pause, birthday] = tested;
  expect(await titles()).toEqual([]);
  await player.sendRequest(uploadOf(1, { playerData: { level: 2 } }));
  expect(await titles()).toEqual([welcome]);
  // The elements are awaited from left to right, so the clock stands at 5, 6 and again 6 days. The
  // last look on the same day shows that a letter is not sent twice.
  expect([await after(5), await after(1), await after(0)]).toEqual([[welcome], [welcome, thanks], [welcome, thanks]]);
  server.controls.setMaintenance(true);
  server.controls.setMaintenance(false);
  // Day 7. The pause came after the account was created, which `daysSincePause` requires.
  expect(await after(1)).toEqual([pause, welcome, thanks]);
  // Day 21. The 14 days since the last look count as being away, while the 8 days before the next
  // look do not.
  expect(await after(14)).toEqual([back, welcome]);
  expect(await after(8)).toEqual([welcome]);
  // The steps above add up to 5 + 1 + 1 + 14 + 8 = 29 days. The rest leads to day 366, which is 1
  // March 2028, because 29 February lies in between. Other letters may be due as well, hence
  // `toContain`.
  expect(await after(366 - 29)).toContain(birthday);
});

/**
 * Read while the file loads, because the table of `test.each` needs the number of rooms before
 * `beforeAll` runs.
 */
const rooms = new GameTables().rows('lockAreas');

test.each([
  ['in the third room', 2, false, 2],
  ['with the last room nearly finished', rooms.length - 1, false, rooms.length - 1],
  ['with the last room finished', rooms.length - 1, true, rooms.length],
])('sends only the letter for the number of completed rooms %s', async (_where, index, isFinished, completed) => {
  const { id = '' } = rooms[index] ?? {};
  const furniture = new GameTables().rows('scenes').filter(({ belongArea }) => belongArea === Number(id));
  // An end of `undefined` keeps all furniture, and -1 leaves out the last piece. The last room
  // counts as completed only with every piece, so one missing piece is the closest unfinished
  // case.
  const unlockObjects = furniture.slice(0, isFinished ? undefined : -1).map((object) => object.id);
  const player = await new TestPlayer(server.address).join();
  await player.sendRequest(uploadOf(1, { playerData: { level: 9 }, sceneData: { id, unlockObjects } }));
  const { emails } = partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema);
  const roomLetters = letters.filter(({ when }) => when?.rooms);
  const sent = roomLetters.filter(({ title }) => emails.some((mail) => mail.title === title));
  // Both sides are filtered from `roomLetters`, so the shuffled mail order does not matter.
  // Letters for smaller numbers of rooms must be absent too, since the condition asks for the
  // exact number.
  expect(sent).toEqual(roomLetters.filter(({ when }) => when?.rooms === completed));
});

test('sends a letter once for each run of its event, from a certain level on', async () => {
  const players = [await new TestPlayer(server.address).join(), await new TestPlayer(server.address).join()];
  // The players get levels 9 and 10, just below and at the level that the letter needs.
  await Promise.all(players.map((each, i) => each.sendRequest(uploadOf(1, { playerData: { level: 9 + i } }))));
  const now = server.world.clock.now();
  const seasons = async (activityId: string, startTime: number) => {
    const run = {
      activityId,
      type: 26,
      startTime,
      endTime: now + DAY,
      startShowTime: startTime,
      endShowTime: now + DAY,
    };
    server.controls.setEvents([{ ...run, activityName: '', activityDesc: '', activityParam: '' }]);
    const lists = players.map(async (player) => {
      const { emails } = partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema);
      return emails.filter(({ title }) => title === '花园又开门啦').length;
    });
    return Promise.all(lists);
  };
  // An event that starts in a minute sends nothing. One that starts exactly now does, and
  // repeating it adds nothing, because the occasion's name contains the same activity id. The id
  // 12601 makes a new name, and so a second mail.
  expect(await seasons('2601', now + 60)).toEqual([0, 0]);
  expect(await seasons('2601', now)).toEqual([0, 1]);
  expect(await seasons('2601', now)).toEqual([0, 1]);
  expect(await seasons('12601', now)).toEqual([0, 2]);
});

test('removes a mail that was taken, and refuses older saves without its rewards', async () => {
  const player = await new TestPlayer(server.address).join();
  server.controls.writeMail(player.uid, { title: '', content: '', rewards: '1205003', days: 1 });
  const [mail] = partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema).emails;
  const take = make(NcTakeEmailSchema, { emailId: mail?.id });
  // Reads the stored account, since asking for the list could itself change the mails.
  const mails = () => server.accounts.find(player.uid)?.social.mails.length;
  // Completed but not sent yet: its digests and `preVersion` describe the save from before the
  // mail was taken.
  const oldUpload = await player.completeUpload(uploadOf(40, { playerData: { level: 2 } }));
  const taken = { resourceData: { orderData: { mailId: [mail?.id ?? ''] } } };
  await player.sendRequest(uploadOf(1, taken));
  expect([await player.requestErrorCode(take), mails(), await player.requestErrorCode(take)]).toEqual([0, 0, 0]);
  // This save would remove the mail's rewards.
  expect(await player.requestErrorCode(oldUpload)).toBe(4524);
});

test.each([
  ['reports it', true],
  ['opens the mail later', false],
])('starts the store card of a mail that expired while it was taken, if the game %s', async (_how, tells) => {
  const player = await new TestPlayer(server.address).join();
  server.controls.writeMail(player.uid, { title: '', content: '', rewards: '1205003', days: 1 });
  // Taken from the account while it is new, because the list no longer shows it after two days.
  const mail = server.accounts.find(player.uid)?.social.mails.at(-1);
  server.controls.forwardClock(2 * DAY);
  const listed = partOf(await player.sendRequest(EnMid.MID_NC_EMAIL_LIST), NsEmailListSchema).emails;
  expect(listed.some(({ id }) => id === mail?.id)).toBe(false);
  await player.sendRequest(uploadOf(1, { resourceData: { orderData: { mailId: [mail?.id ?? ''] } } }));
  const hears = tells ? make(NcTakeEmailSchema, { emailId: mail?.id }) : EnMid.MID_NC_EMAIL_LIST;
  await player.sendRequest(hears);
  // The state arrives separately from the response, so the test waits for it.
  await expect.poll(() => player.state?.player.storeCardList).toHaveLength(1);
  await player.sendRequest(EnMid.MID_NC_EMAIL_LIST);
  // Both ways remove the mail together with starting its card, so a further list request must not
  // add a second card.
  expect(server.accounts.find(player.uid)?.storeCards).toHaveLength(1);
});

test('refuses all codes for an hour after ten wrong ones', async () => {
  const player = await new TestPlayer(server.address).join();
  server.controls.writeCode('RIGHT', { rewards: '1202301' });
  const redeem = (cdKey: string) => player.requestErrorCode(make(NcCdKeyRewardSchema, { cdKey }));
  const codes: unknown[] = [];
  for (let guess = 0; guess < 11; guess++) codes.push(await redeem(`WRONG${guess}`));
  expect(codes).toEqual([...Array<number>(10).fill(4620), 4398]);
  // Even a correct code is refused now. It is not used up by this, as it still works an hour
  // later.
  expect(await redeem('RIGHT')).toBe(4398);
  server.controls.forwardClock(3600);
  expect(await redeem('RIGHT')).toBe(0);
});
