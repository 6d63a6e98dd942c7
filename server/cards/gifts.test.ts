import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { type Loose, make } from '#schema/codec';
import {
  EnJigsawExchangeType,
  NcGetCardExchangeRecordSchema,
  NcGiveCardSchema,
  NcReceiveCardSchema,
  NsGetCardExchangeRecordSchema,
  NsGiveCardSchema,
  NsReceiveCardSchema,
  type UserData,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const CARD = '1300101';
const album = (count: number): Loose<UserData> => ({
  playerData: { level: 20 },
  cardData: {
    mainDatas: [{ matchId: '1', cardGroupDatas: [{ groupId: '1310001', data: `100000|${count},0,0,0,0,0` }] }],
  },
});

/** A player whose game saves before and after each request, as the real one does. */
class Collector extends TestPlayer {
  private version = 0;

  async begin(count: number): Promise<this> {
    await this.join();
    await this.keep(album(count));
    return this;
  }

  /** Without `known` this save has never heard of what the server granted last. */
  async keep(data: Loose<UserData> = {}, known = true): Promise<void> {
    const preVersion = known ? this.version : 0;
    this.version += 1;
    await this.ask(uploadOf(this.version, data, { preVersion }));
  }

  async give(): Promise<string> {
    const { recordId, change } = partOf(await this.ask(make(NcGiveCardSchema, { cardId: CARD })), NsGiveCardSchema);
    this.version = change?.version ?? 0;
    return recordId;
  }

  async take(recordId: string): Promise<string | number> {
    const reply = await this.ask(make(NcReceiveCardSchema, { recordId }));
    const code = reply?.bodies[0]?.errCode;
    if (code) return code;
    const { cardId, change } = partOf(reply, NsReceiveCardSchema);
    this.version = change?.version ?? 0;
    return cardId;
  }

  async cards(): Promise<number> {
    const text = (await this.save()).data?.cardData?.mainDatas[0]?.cardGroupDatas[0]?.data ?? '|0';
    return Number(text.split('|')[1]?.split(',')[0]);
  }

  async records(exchangeType: EnJigsawExchangeType): Promise<(readonly string[])[]> {
    const reply = await this.ask(make(NcGetCardExchangeRecordSchema, { exchangeType }));
    return partOf(reply, NsGetCardExchangeRecordSchema).list.map(({ recordId, uid }) => [recordId, uid]);
  }
}

const people = (count: number) =>
  Promise.all([5, 1, 1].slice(0, count).map((held) => new Collector(server.address).begin(held)));

test('a card goes to the first who opens its link, once', async () => {
  const [giver, friend, late] = await people(3);
  if (!giver || !friend || !late) expect.fail();
  const link = await giver.give();
  expect(await friend.take(link), 'before the giver has saved').toBe(Code.CODE_INVALID_PARAM);
  await giver.keep();
  expect(await giver.take(link), 'his own link').toBe(Code.CODE_INVALID_PARAM);
  expect(await friend.take(`${link}x`)).toBe(Code.CODE_INVALID_PARAM);
  const both = await Promise.all([friend.take(link), late.take(link)]);
  expect(both).toEqual([CARD, Code.CODE_GOT_REWARD]);
  expect(await friend.take(link)).toBe(Code.CODE_GOT_REWARD);
  expect([await giver.cards(), await friend.cards(), await late.cards()]).toEqual([4, 2, 1]);
  expect(await giver.records(EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE)).toEqual([[link, friend.uid]]);
  expect(await friend.records(EnJigsawExchangeType.JIGSAW_EXCHANGE_RECEIVE)).toEqual([[link, giver.uid]]);
});

test('whose answer got lost opens the link again; a gift whose giver never heard of it is none', async () => {
  const [giver, friend] = await people(2);
  if (!giver || !friend) expect.fail();
  const link = await giver.give();
  await giver.keep();
  expect(await friend.take(link)).toBe(CARD);
  await friend.keep({}, false);
  expect(await friend.cards()).toBe(1);
  expect(await friend.take(link)).toBe(CARD);
  expect(await friend.cards()).toBe(2);

  const lost = await giver.give();
  await giver.keep({}, false);
  expect([await giver.cards(), await friend.take(lost)]).toEqual([4, Code.CODE_INVALID_PARAM]);
});

test('the last copy stays, and a day has five gifts', async () => {
  const [giver, friend] = await people(2);
  if (!giver || !friend) expect.fail();
  expect(await friend.codeOf(make(NcGiveCardSchema, { cardId: CARD }))).toBe(Code.CODE_INVALID_PARAM);
  for (let i = 0; i < 5; i++) {
    await giver.keep(album(9));
    await giver.give();
  }
  await giver.keep(album(9));
  expect(await giver.codeOf(make(NcGiveCardSchema, { cardId: CARD }))).toBe(Code.CODE_CARD_GIVE_COUNT_OVER);
});

test('a gift that nobody takes comes back when fifty newer ones wait', async () => {
  const [giver] = await people(1);
  if (!giver) expect.fail();
  const first = await giver.give();
  for (let i = 1; i < 50; i++) {
    if (i % 5 === 0) server.controls.forwardClock(86_400);
    await giver.keep(album(9));
    await giver.give();
  }
  server.controls.forwardClock(86_400);
  await giver.keep(album(9));
  await giver.give();
  expect(await giver.cards()).toBe(9);
  const waiting = await giver.records(EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE);
  expect([waiting.length, waiting.some(([id]) => id === first)]).toEqual([50, false]);
});
