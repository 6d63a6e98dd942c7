/*
 * Checks the rules of the dice trip without its pages. The first tests go through
 * ChristmasController: snow that becomes dice, the message about lost snow, and the reset for a
 * new run. The others build boards on a circle of twelve fields and compare the effects of a throw
 * with the record. They share the `match` object, which beforeEach resets, and fix the dice with
 * setNextFaces, which has to be called before the throw.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { RichmanmapsModel } from '#config/generated/models';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { make } from '#schema/codec';
import { ChristmasDataSchema, LimitedTimeEventSchema } from '#schema/pb';
import { ChristmasController } from './ChristmasController';
import { ChristmasData } from './ChristmasData';
import { OfflineTrip } from './play';
import { TripBoard } from './TripBoard';
import { TripMap } from './TripMap';
import { MonopolyEventType as Kind, Thing } from './things';

let event: OpenEvent<ChristmasController>;
let rules: ChristmasController;
const record = () => rules.record ?? expect.fail();
const hold = (dice: number) => event.save.resData.setResourceByType(ResourceType.IceDice, dice);

beforeEach(() => {
  vi.restoreAllMocks();
  event = openEvent(ChristmasController, { startsRules: true });
  rules = event.rules;
  // `match` is declared further down, which works because this callback runs after the module has
  // been loaded.
  match.record = new ChristmasData();
  match.target = 100;
  match.others.clear();
});

// Each row has the dice, the kept snow and the new snow, then the expected dice and snow. A die
// costs 30: 25 + 50 = 75 gives 2 dice and leaves 15. With 9 dice there is room for one more, so 20
// + 70 = 90 leaves 60. With ten dice the new 40 are dropped and the old 5 stay.
test.each([
  ['becomes dice, and the rest is kept', [3, 25, 50], [5, 15]],
  ['becomes dice only up to ten', [9, 20, 70], [10, 60]],
  ['is kept if it is not enough for a die', [0, 0, 29], [0, 29]],
  ['that was kept becomes dice with the next order, even if that gives no snow', [8, 60, 0], [10, 0]],
  ['is lost with ten dice', [10, 5, 40], [10, 5]],
])('snow %s', (_, [held = 0, kept = 0, paid = 0], expected) => {
  hold(held);
  record().value = kept;
  rules.addSnow(paid);
  expect([rules.iceDiceCount, record().value]).toEqual(expected);
  expect(record().matchUnlocked).toBe(rules.iceDiceCount > 0);
});

test('shows a message for every third order whose snow is lost', () => {
  const show = vi.spyOn(TipsManager.prototype, 'show').mockReturnValue();
  event.stage.entry.addManager(TipsManager);
  hold(12);
  const told = Array.from({ length: 6 }, () => {
    rules.addSnow(30);
    return show.mock.calls.length;
  });
  expect(told).toEqual([0, 0, 1, 1, 1, 2]);
});

test('removes snow, dice, match and records for a new event run', () => {
  hold(4);
  Object.assign(record(), { value: 12, rewardCnt: 3, matchScore: 9, giftNum: 7, matchUnlocked: true, matchStatus: 2 });
  event.begin(2);
  expect([rules.iceDiceCount, record().activityId]).toEqual([0, '2']);
  expect(record()).toMatchObject({ value: 0, rewardCnt: 0, matchScore: 0, giftNum: 0, matchUnlocked: false });
  expect(rules.trip.state).toBe('away');
});

test('reads place 0 from a save without a place', () => {
  // A new record starts at place 4, but a number that is missing from a protobuf message reads as
  // 0, and that 0 has to replace the 4.
  expect(new ChristmasData().rankId).toBe(4);
  expect(new ChristmasData().deserialization(make(ChristmasDataSchema, { rankId: 2 })).rankId).toBe(2);
  expect(new ChristmasData().deserialization(make(ChristmasDataSchema)).rankId).toBe(0);
});

// ---- The board

const idOf = (kind: Kind) => Thing.modelsArray.find(({ eventType }) => eventType === kind)?.id ?? expect.fail();
const match = { record: new ChristmasData(), target: 100, level: 14, others: new Set<string>() };

/**
 * The numbers are out of order and have one or two digits, so neither the given order nor sorting
 * them as text (1, 10, 11, 12, 2) gives the right circle.
 */
const objects = [10, 2, 1, 3, 4, 5, 6, 7, 8, 9, 11, 12].map((id) => ({ name: `${id}_g`, width: 100, height: 80 }));
const twelve = new TripMap({ layers: [{ type: 'tilelayer' }, { type: 'objectgroup', name: 'map', objects }] });

type Wanderers = readonly (readonly [field: number, kind: Kind])[];
const wandering = (wanderers: Wanderers) =>
  wanderers.map(([field, kind]) =>
    make(LimitedTimeEventSchema, { eventId: idOf(kind), gridId: String(field), triggerTime: TickManager.timestamp }),
  );

function boardOf(things: Readonly<Record<number, Kind>>): TripBoard {
  const ground = Object.entries(things).map(([field, kind]) => `${field}_${idOf(kind)}`);
  // The map has no field 99, and 'none' is no id of an object, so the board has to cope with such
  // entries. The spread copies `target` now, but shares `record` with the tests.
  return new TripBoard(twelve, ['99_2430101', '3_none', ...ground], {
    ...match,
    // Reads the set when the board asks, so a test can place other players after creating the
    // board.
    isTaken: (field) => match.others.has(field),
  });
}

/** Creates a board with these objects. `wanderers` are its only moving objects. */
function createBoard(things: Readonly<Record<number, Kind>> = {}, wanderers: Wanderers = []): TripBoard {
  match.record.onMatchStart();
  const board = boardOf(things);
  // Building the board fills eventDatas with moving objects, so the replacement has to come
  // afterwards. It takes effect because the board reads the list from the record.
  match.record.eventDatas = wandering(wanderers);
  return board;
}

function setNextFaces(...faces: readonly number[]): void {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0);
  // Aims at the middle of a face's range: 5 gives 4.5 / 6 = 0.75, well away from the borders at
  // 4/6 and 5/6. Once the list is used up, draws get 0.
  for (const face of faces) random.mockReturnValueOnce((face - 0.5) / 6);
}

test('orders the fields by number in a circle, and measures from the center of the board', () => {
  const map = twelve;
  expect(map.fields.map(({ id }) => Number(id))).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]);
  expect(map.nextFields('11', 4)).toEqual(['12', '1', '2', '3']);
  expect(map.at('1')).toMatchObject({ x: -577.5, y: 875 });
});

test('gives the points of Santa also in passing, but the reward of a bubble only at the end of a move', () => {
  const board = createBoard({ 3: Kind.END_SCORE, 4: Kind.REWARD, 6: Kind.REWARD });
  const told: unknown[] = [];
  eventTracked.attach('test', (name, parameters) => name === 'richgift_get' && told.push(parameters));
  // Leads from field 1 to 6, past Santa on 3 and a bubble on 4. The passed bubble gives nothing.
  setNextFaces(5);
  const { legs } = board.throwDice();
  const gift_id = legs[0]?.effects[1]?.bundle;
  expect(told).toEqual([{ thing_type: Kind.REWARD, gift_id, match_stage: 1, maps_id: match.record.mapId }]);
  expect(legs[0]?.effects.map(({ field, score, bundle }) => [field, score, bundle !== undefined])).toEqual([
    ['3', 5, false],
    ['6', undefined, true],
  ]);
  expect([match.record.matchScore, match.record.selfGridId, match.record.giftNum]).toEqual([5, '6', 2]);
  expect(match.record.records.map(({ score, cupType, propId }) => [score, cupType, propId !== ''])).toEqual([
    [0, 0, true],
    [5, 1, false],
  ]);
});

test('triggers also the field to which another field has moved the player', () => {
  const board = createBoard({ 3: Kind.FORWARD_TWO, 5: Kind.ROLL_AGAIN, 8: Kind.DOUBLE_DICE });
  // One throw makes three legs: 2 leads to field 3, which sends the player on to 5, where another
  // die shows 3 and leads to 8.
  setNextFaces(2, 3);
  expect(board.throwDice().legs.map(({ path }) => path.join())).toEqual(['2,3', '4,5', '6,7,8']);
  expect(match.record.doubleDice).toBe(1);
  // This throw uses the two dice that the last throw has won. It ends on the same field, which gives two dice again.
  match.record.selfGridId = '2';
  setNextFaces(2, 4);
  // 2 + 4 leads from field 2 to 8 again. One double throw is used and one is won, so the count
  // stays at 1.
  expect([board.throwDice().dice, match.record.doubleDice]).toEqual([[2, 4], 1]);
  expect([board.throwFace(6).dice, match.record.doubleDice]).toEqual([[6], 1]);
});

test('limits the score to the goal, but records all points', () => {
  // Has to come before createBoard, which copies the goal.
  match.target = 4;
  const board = createBoard({ 2: Kind.END_SCORE });
  setNextFaces(1);
  board.throwDice();
  expect([match.record.matchScore, match.record.records[0]?.score]).toEqual([4, 5]);
});

test('moves the elk to an empty field after it has given points. Without an empty field it stays, and its time starts again', () => {
  let board = createBoard({}, [[3, Kind.LIMITED_TIME_SCORE]]);
  match.others.add('7');
  setNextFaces(2);
  const [elk] = board.throwDice().legs[0]?.effects ?? [];
  expect(elk?.score).toBe(3);
  // Field 1 is the start, 3 holds the player and 7 another player; undefined would mean that the
  // elk has not moved.
  expect(['1', '3', '7', undefined]).not.toContain(elk?.newField);
  expect(board.thingAt(elk?.newField ?? '')?.eventType).toBe(Kind.LIMITED_TIME_SCORE);

  const everywhere = Object.fromEntries([2, 4, 5, 6, 7, 8, 9, 10, 11, 12].map((field) => [field, Kind.REWARD]));
  board = createBoard(everywhere, [[3, Kind.LIMITED_TIME_SCORE]]);
  // The argument still reads the real time, because the spy passes calls through until it has a
  // value. After that the clock stands still, so the new end of the elk's time can be compared
  // exactly.
  vi.spyOn(TickManager, 'timestamp', 'get').mockReturnValue(TickManager.timestamp + 5000);
  expect(board.moveObjects()).toEqual([]);
  expect([board.thingAt('3')?.eventType, board.leavesAt('3')]).toEqual([
    Kind.LIMITED_TIME_SCORE,
    TickManager.timestamp + 900,
  ]);
});

test('moves objects when their time is over or when a player comes, and not before', () => {
  const board = createBoard({}, [
    [3, Kind.LIMITED_TIME_SCORE],
    [8, Kind.LIMITED_TIME_REWARD],
  ]);
  expect(board.moveObjects()).toEqual([]);
  match.others.add('8');
  expect(board.moveObjects().map(({ from }) => from)).toEqual(['8']);
  vi.spyOn(TickManager, 'timestamp', 'get').mockReturnValue(TickManager.timestamp + 901);
  expect(board.moveObjects().map(({ from }) => from)).toEqual(['3']);
});

test('has as many moving objects as the table says, and keeps those of the last board where possible', () => {
  match.record.eventDatas = wandering([
    [4, Kind.LIMITED_TIME_SCORE],
    [9, Kind.LIMITED_TIME_SCORE],
  ]);
  // createBoard would overwrite the objects that were put into the record above. The elk on 4
  // meets a bubble on the ground and loses its field, while the one on 9 can stay and comes first.
  const board = boardOf({ 4: Kind.REWARD });
  const fields = match.record.eventDatas.map(({ gridId }) => gridId);
  const most = Thing.modelsArray.reduce((sum, { maxNum }) => sum + maxNum, 0);
  expect([fields.length, new Set(fields).size, fields[0]]).toEqual([most, most, '9']);
  expect(fields).not.toContain('1');
  expect(board.thingAt('4')?.eventType).toBe(Kind.REWARD);
});

test('lets the bot choose the number that leads to the elk', async () => {
  vi.spyOn(TripMap, 'load').mockResolvedValue(twelve);
  const [row = expect.fail()] = RichmanmapsModel.modelsArray;
  vi.spyOn(row, 'groundThing', 'get').mockReturnValue([]);
  const trip = await OfflineTrip.start(14);
  trip.record.eventDatas = wandering([
    [4, Kind.LIMITED_TIME_SCORE],
    [5, Kind.LIMITED_TIME_REWARD],
  ]);
  trip.record.luckyDice = true;
  // The 1 leads to field 2. From there the elk on 4 is two fields away and the bubble on 5 three.
  // The elk ranks higher in CHOSEN_THROW_TARGETS, so the bot chooses 2 and gets 3 points.
  setNextFaces(1);
  trip.throwDice();
  expect([trip.record.selfGridId, trip.record.matchScore]).toEqual(['4', 3]);
});
