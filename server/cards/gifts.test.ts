/*
 * Plays the giving and taking of cards through requests to a running server that keeps its data in
 * a temporary folder. The tests look at the error codes as well as at the albums and gift lists
 * that result. They share one server, and the last test moves its clock forward by days, so each
 * test begins with new players.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnJigsawExchangeType,
  NcGetCardExchangeRecordSchema,
  NcGiveCardSchema,
  NsGetCardExchangeRecordSchema,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { album, CARD, Collector } from '../testing/Collector';
import { partOf } from '../testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

/**
 * The first player holds five copies and can give some away. The others hold one, which is too few
 * to give, since a gift needs at least two copies.
 */
const people = (count: number) =>
  Promise.all([5, 1, 1].slice(0, count).map((held) => new Collector(server.address).begin(held)));

test('gives a card to the first player who opens its link', async () => {
  const [giver, friend, late] = await people(3);
  if (!giver || !friend || !late) expect.fail();
  const link = await giver.giveCard();
  expect(await giver.takeCard(link), 'his own link').toBe(Code.CODE_INVALID_PARAM);
  // The changed link still begins with the giver's uid, so the giver is found, but none of his
  // gifts has this id.
  expect(await friend.takeCard(`${link}x`)).toBe(Code.CODE_INVALID_PARAM);
  // Both requests are under way at once. The friend's is sent first and must win, and the other
  // must not get a second copy.
  const both = await Promise.all([friend.takeCard(link), late.takeCard(link)]);
  expect(both).toEqual([CARD, Code.CODE_INVALID_REWARD]);
  // The answer now depends on who asks: the friend already has this reward, while the giver sees a
  // link that is used up.
  expect([await friend.takeCard(link), await giver.takeCard(link)]).toEqual([
    Code.CODE_GOT_REWARD,
    Code.CODE_INVALID_REWARD,
  ]);
  // The giver went from 5 to 4, the friend from 1 to 2, and the late player still has 1.
  expect([await giver.cards(), await friend.cards(), await late.cards()]).toEqual([4, 2, 1]);
  expect(await giver.records(EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE)).toEqual([[link, friend.uid]]);
  expect(await friend.records(EnJigsawExchangeType.JIGSAW_EXCHANGE_RECEIVE)).toEqual([[link, giver.uid]]);
});

test('keeps the name of a friend whose account was deleted, and refuses their links', async () => {
  const [giver, friend, late] = await people(3);
  if (!giver || !friend || !late) expect.fail();
  // One gift is taken before the account is deleted and the other stays open, so both the record
  // and the unused link can be checked afterwards.
  const [taken, open] = [await giver.giveCard(), await giver.giveCard()];
  expect(await friend.takeCard(taken)).toBe(CARD);
  const names = async () => {
    const message = make(NcGetCardExchangeRecordSchema, { exchangeType: EnJigsawExchangeType.JIGSAW_EXCHANGE_RECEIVE });
    return partOf(await friend.sendRequest(message), NsGetCardExchangeRecordSchema).list.map(
      ({ nickName }) => nickName,
    );
  };
  const before = await names();
  await server.controls.deleteAccount(giver.uid);
  expect([await names(), await late.takeCard(open)]).toEqual([before, Code.CODE_INVALID_USER]);
  // Without this line, two empty names would pass the comparison above.
  expect(before[0]).toMatch(/./);
});

test('keeps an account deleted even if it is stored at the same time', async () => {
  const [giver] = await people(1);
  const account = server.accounts.find(giver?.uid ?? '') ?? expect.fail();
  // `keep` is called with the account object found before the deletion, so a late write could
  // bring the account back.
  await Promise.all([server.accounts.delete(account.uid), server.accounts.keep(account)]);
  expect(server.accounts.find(account.uid)).toBeUndefined();
  // After the restart the accounts come from the data folder, which shows that no file of the
  // account was left to load.
  await server.restart();
  expect(server.accounts.find(account.uid)).toBeUndefined();
});

test('refuses to give the last copy of a card, and more than five cards a day', async () => {
  const [giver, friend] = await people(2);
  if (!giver || !friend) expect.fail();
  expect(await friend.requestErrorCode(make(NcGiveCardSchema, { cardId: CARD }))).toBe(Code.CODE_INVALID_PARAM);
  // The upload before each gift provides spare copies, so the sixth gift can fail only because of
  // the daily limit.
  for (let i = 0; i < 5; i++) {
    await giver.upload(album(9));
    await giver.giveCard();
  }
  await giver.upload(album(9));
  expect(await giver.requestErrorCode(make(NcGiveCardSchema, { cardId: CARD }))).toBe(Code.CODE_CARD_GIVE_COUNT_OVER);
});

test('returns the oldest card that nobody took when there are more than fifty gifts', async () => {
  const [giver] = await people(1);
  if (!giver) expect.fail();
  const first = await giver.giveCard();
  for (let i = 1; i < 50; i++) {
    // Five gifts are allowed a day. With the first one above, gifts 0 to 4 fill a day, and the
    // clock moves on before gifts 5, 10 and so on up to 45.
    if (i % 5 === 0) server.controls.forwardClock(86_400);
    await giver.upload(album(9));
    await giver.giveCard();
  }
  server.controls.forwardClock(86_400);
  await giver.upload(album(9));
  await giver.giveCard();
  // Nine copies were uploaded, one was given, and the copy from the replaced gift came back: 9 - 1
  // + 1 = 9.
  expect(await giver.cards()).toBe(9);
  const waiting = await giver.records(EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE);
  expect([waiting.length, waiting.some(([id]) => id === first)]).toEqual([50, false]);
});
