/*
 * Plays the exchange of jigsaw pieces between test players on one real server. Giving a piece
 * returns a record id, which serves as the link, and another player uses it to take the piece. The
 * tests follow such a link through searching, taking and the lists of records, and compare the
 * pieces in the saves. All tests share the event that `beforeAll` sets up, but each creates its
 * own players.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnActivityType,
  EnJigsawExchangeType as List,
  NcGetJigsawExchangeRecordSchema,
  NcGiveJigsawSchema,
  NcJigsawProbGroupSchema,
  NcReceiveJigsawSchema,
  NcSearchReceiveJigsawSchema,
  NsGetJigsawExchangeRecordSchema,
  NsGiveJigsawSchema,
  NsJigsawProbGroupSchema,
  NsReceiveJigsawSchema,
  NsSearchReceiveJigsawSchema,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
const server = new GameServer({ dataFolder: folder });
/**
 * Some messages carry this id as text and others as the number 77, so both forms must be changed
 * together.
 */
const activityId = '77';
const POINT = 4;

beforeAll(async () => {
  await server.start();
  const now = Math.floor(Date.now() / 1000);
  // The event began 100 seconds ago and ends in 10,000, so it is open during all tests.
  const [startTime, endTime] = [now - 100, now + 10_000];
  const window = { startTime, endTime, startShowTime: startTime, endShowTime: endTime };
  const names = { activityName: '', activityDesc: '', activityParam: '' };
  server.controls.setEvents([{ activityId, type: EnActivityType.ACTIVITY_TYPE_JIGSAW, ...names, ...window }]);
});
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** A player with jigsaw pieces. */
class Puzzler extends TestPlayer {
  async begin(value: number): Promise<this> {
    await this.join();
    // The server learns the number of pieces from this uploaded save, so the upload must finish
    // before the player gives or takes any.
    const activityData = { jigsawData: { activityId, blocks: [{ point: POINT, value }] } };
    await this.sendRequest(uploadOf(1, { playerData: { level: 20 }, activityData }));
    return this;
  }

  async give(): Promise<string> {
    const reply = await this.sendRequest(make(NcGiveJigsawSchema, { jigsawId: POINT, activityId }));
    return partOf(reply, NsGiveJigsawSchema).recordId;
  }

  /** Takes a piece from a link. Returns the new number of pieces, or the error code. */
  async take(recordId: string): Promise<number> {
    const reply = await this.sendRequest(make(NcReceiveJigsawSchema, { recordId, activityId }));
    const code = reply?.bodies[0]?.errCode;
    if (code) return code;
    // The caller gets a count or an error code through the same number. -1 marks a reply without a
    // change, so that a comparison with an expected count fails.
    return partOf(reply, NsReceiveJigsawSchema).change?.changes[0]?.amount ?? -1;
  }

  async pieces(): Promise<number | undefined> {
    // The defaults make a save without jigsaw data return undefined instead of throwing.
    const { blocks = [] } = (await this.save()).data?.activityData?.jigsawData ?? {};
    return blocks.find(({ point }) => point === POINT)?.value;
  }

  async records(exchangeType: List): Promise<(readonly [string, number, string])[]> {
    const reply = await this.sendRequest(make(NcGetJigsawExchangeRecordSchema, { activityId: 77, exchangeType }));
    const { list } = partOf(reply, NsGetJigsawExchangeRecordSchema);
    return list.map(({ recordId, jigsawId, uid }) => [recordId, jigsawId, uid]);
  }
}

const puzzler = (pieces: number) => new Puzzler(server.address).begin(pieces);

test('gives a piece to the first player who opens its link', async () => {
  // The players start with 2, 1 and 0 pieces, so their final counts can be told apart.
  const [giver, friend, late] = await Promise.all([puzzler(2), puzzler(1), puzzler(0)]);
  const link = await giver.give();
  // This refusal and the next must leave the gift open, because the friend takes it with the same
  // link later.
  expect(await giver.take(link), 'the own link').toBe(Code.CODE_INVALID_PARAM);
  // One more digit changes the id, and the answer is that the activity has ended, not that the
  // gift is unknown.
  expect(await friend.take(`${link}0`), 'of another run').toBe(Code.CODE_ACTIVITY_END);
  const search = make(NcSearchReceiveJigsawSchema, { recordId: link, activityId });
  const found = async (player = late) => partOf(await player.sendRequest(search), NsSearchReceiveJigsawSchema);
  expect(await found()).toMatchObject({ uid: giver.uid, status: false });
  // The calls run one after the other, so the friend is certainly first. The friend's count goes
  // from 1 to 2, and the late player gets an error code.
  expect([await friend.take(link), await late.take(link)]).toEqual([2, Code.CODE_INVALID_REWARD]);
  // The gift counts as taken for everyone who searches, including the player who has it.
  for (const player of [late, friend]) expect(await found(player)).toMatchObject({ status: true });
  // One piece has moved: 2 - 1 = 1 for the giver and 1 + 1 = 2 for the friend. The refused player
  // still has 0.
  expect([await giver.pieces(), await friend.pieces(), await late.pieces()]).toEqual([1, 2, 0]);
  // Each list names the other player: the giver sees who took the piece, and the friend sees who
  // gave it.
  expect(await giver.records(List.JIGSAW_EXCHANGE_GIVE)).toEqual([[link, POINT, friend.uid]]);
  expect(await friend.records(List.JIGSAW_EXCHANGE_RECEIVE)).toEqual([[link, POINT, giver.uid]]);
});

// A negative count must be refused just like zero.
test.each([0, -3])('refuses to give a piece if the player has %i, and keeps the odds the same', async (pieces) => {
  const player = await puzzler(pieces);
  const codeOf = async (message: Parameters<Puzzler['sendRequest']>[0]) =>
    (await player.sendRequest(message))?.bodies[0]?.errCode;
  expect(await codeOf(make(NcGiveJigsawSchema, { jigsawId: POINT, activityId }))).toBe(Code.CODE_INVALID_PARAM);
  const odds = async () =>
    partOf(await player.sendRequest(make(NcJigsawProbGroupSchema, { activityId: 77 })), NsJigsawProbGroupSchema).group;
  // Asks twice, because the first request must not change the answer to the second.
  expect([await odds(), await odds()]).toEqual([1, 1]);
  // No event has the id 76, and the server answers as for one that is over.
  expect(await codeOf(make(NcJigsawProbGroupSchema, { activityId: 76 }))).toBe(Code.CODE_ACTIVITY_END);
});
