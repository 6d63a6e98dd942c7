/*
 * Runs both zodiac exchanges against a running `GameServer`, with requests sent by a `TestPlayer`.
 * The tests share one server, so each joins a new player and gets a fresh event run. A request
 * carries a save with the firecrackers and signs that the test needs. Then the test checks the
 * reply, the player's save or both.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { EnErrorCode as Code } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnActivityType,
  NcExchangeBornPieceSchema,
  NcReceiveBornRewardSchema,
  NsExchangeBornPieceSchema,
  type YearsEveData,
} from '#schema/pb';
import { GameServer } from '../GameServer';
import { partOf, TestPlayer, uploadOf } from '../testing/TestPlayer';

const folder = mkdtempSync(join(tmpdir(), 'game-server-'));
/**
 * Read again for each random number, so a test can choose the next draw: 0 gives `RAT` and 0.99
 * gives `PIG`.
 */
let luck = 0;
const server = new GameServer({ dataFolder: folder, random: () => luck });

beforeAll(() => server.start());
afterAll(async () => {
  await server.stop();
  rmSync(folder, { recursive: true });
});

const RUN = '4801';
const DAY = 86_400;
const POWER = 1;
const [RAT, OX, MONKEY, PIG] = ['2110001', '2110002', '2110009', '2110012'] as const;
const RAT_AND_MONKEY = '2120002';

// Sets the times from the server's current clock. A test below moves that clock by 3.5 days in
// each of its two cases, so a run set only once would be over in the second.
beforeEach(() => {
  const now = server.world.clock.now();
  server.world.events = [
    {
      activityId: RUN,
      type: EnActivityType.ACTIVITY_TYPE_YEAR_EVE,
      activityParam: '',
      startTime: now - 100,
      startShowTime: now - 100,
      endTime: now + 3 * DAY,
      endShowTime: now + 4 * DAY,
      activityName: '',
      activityDesc: '',
    },
  ];
});

type Held = Partial<Pick<YearsEveData, 'banger' | 'activityId'>> & { readonly signs?: readonly string[] };
/**
 * `held` is spread after the defaults, so it can replace the event run and the 20 firecrackers.
 */
const upload = ({ signs = [], ...held }: Held, version = 1) =>
  uploadOf(version, {
    playerData: { level: 20 },
    yearsEveData: { activityId: RUN, banger: 20, ...held, zodiacs: signs.map((id) => ({ id, count: 1 })) },
  });
const burst = (saveData: object, activityId = RUN) => make(NcExchangeBornPieceSchema, { activityId, saveData });
const codeOf = (reply: Awaited<ReturnType<TestPlayer['sendRequest']>>) => reply?.bodies[0]?.errCode || 0;
const stored = async (player: TestPlayer) => {
  const { yearsEveData: data, resourceData } = (await player.save()).data ?? {};
  // Leaves out signs with count 0, since their entries stay in the record after an exchange.
  const signs = (data?.zodiacs ?? []).filter(({ count }) => count).map(({ id, count }) => `${id}x${count}`);
  return { banger: data?.banger, signs, energy: resourceData?.resMap.find(({ type }) => type === POWER)?.value ?? 0 };
};

test('takes sixteen firecrackers for each sign', async () => {
  const player = await new TestPlayer(server.address).join();
  luck = 0.99;
  const reply = partOf(await player.sendRequest(burst(upload({}))), NsExchangeBornPieceSchema);
  expect(reply.change?.changes.map(({ itemId, amount }) => [itemId, amount])).toEqual([
    ['', 4],
    [PIG, 1],
  ]);
  luck = 0;
  expect(await stored(player)).toMatchObject({ banger: 4, signs: [`${PIG}x1`] });
  // 16 firecrackers are just enough and leave 0. The save already has `PIG`, to check that a new
  // draw keeps it.
  await player.sendRequest(burst(upload({ banger: 16, signs: [PIG] }, 4)));
  expect(await stored(player)).toMatchObject({ banger: 0, signs: [`${PIG}x1`, `${RAT}x1`] });
});

// 15 is one firecracker short. In the second case only the save names another run, in the third
// only the request does.
test.each<readonly [string, Held, string, number]>([
  ['too few firecrackers', { banger: 15 }, RUN, Code.CODE_INVALID_PARAM],
  ['firecrackers of an older event run', { activityId: '7' }, RUN, Code.CODE_INVALID_PARAM],
  ['an unknown event run', {}, '7', Code.CODE_ACTIVITY_END],
])('refuses to draw a sign for %s', async (_what, held, run, code) => {
  const player = await new TestPlayer(server.address).join();
  expect(codeOf(await player.sendRequest(burst(upload(held), run)))).toBe(code);
});

const offer = (groupId: string, pieceIds: readonly string[]) =>
  make(NcReceiveBornRewardSchema, {
    activityId: RUN,
    groupId,
    pieceIds: [...pieceIds],
    saveData: upload({ signs: [RAT, OX, MONKEY] }),
  });

// 3.5 days lie between the end of play after 3 days and the end of the show after 4. Signs that
// are not handed over must remain.
test.each([
  ['a group of signs', RAT_AND_MONKEY, [], 50, [`${OX}x1`]],
  ['single signs', '', [RAT, OX], 30, [`${MONKEY}x1`]],
])('grants rewards on the day after the event for %s', async (_what, groupId, pieceIds, energy, left) => {
  const player = await new TestPlayer(server.address).join();
  server.controls.forwardClock(3.5 * DAY);
  expect(codeOf(await player.sendRequest(offer(groupId, pieceIds)))).toBe(0);
  expect(await stored(player)).toMatchObject({ energy, signs: left });
});

// The save has one `RAT`, so offering two is refused. The last case fails because of its group,
// although the player holds the sign in `pieceIds`.
test.each([
  ['an incomplete group', '2120003', []],
  ['one sign twice', '', [RAT, RAT]],
  ['no sign', '', []],
  ['signs for the row of the common reward', '2120011', [RAT]],
])('refuses to exchange %s', async (_what, groupId, pieceIds) => {
  const player = await new TestPlayer(server.address).join();
  expect(codeOf(await player.sendRequest(offer(groupId, pieceIds)))).toBe(Code.CODE_INVALID_PARAM);
});
