/*
 * Checks the three-way merge of `withServerChanges` with small saves. The helpers build saves that
 * contain just the fields a case is about, and the table combines them into a common base, the
 * server's result, the save on the device and the expected outcome. The test encodes the three
 * inputs into parts, merges them, and compares the decoded result with the expected save.
 */
import { expect, test } from 'vitest';
import { type Loose, make } from '#schema/codec';
import * as pb from '#schema/pb';
import { decodeParts, encodeParts } from '../models/saveBytes';
import { partsOf } from '../models/saveParts';
import { withServerChanges } from './withServerChanges';

type Save = Loose<pb.UserData>;
/**
 * Inputs and expected saves both take this path, so they differ only in their content and not in
 * how they were built.
 */
const partsIn = (save: Save) => encodeParts(partsOf(make(pb.UserDataSchema, save)));

const diamonds = (value: number): Save => ({ resourceData: { resMap: [{ type: 2, value }] } });
/**
 * Without arguments, this gives an empty list, which stands for a save where everything has been
 * taken.
 */
const received = (...items: readonly [string, number][]): Save => ({
  propertyData: { unclaimedDatas: items.map(([itemId, count]) => ({ itemId, count })) },
});
/**
 * The position of an id is its column. An empty id still creates the cell, just without an item,
 * so the saves of a case have the same cells and can be compared cell by cell.
 */
const board = (...ids: readonly string[]): Save => ({
  boardData: { grids: ids.map((id, x) => ({ x, y: 0, ...(id && { item: { id } }) })) },
});
/**
 * The ids themselves are the keys when these lists are merged. A completed order is therefore a
 * removal from the first list and an addition to the second, and each list is merged separately.
 */
const orders = (doingTasks: readonly string[], completedTasks: readonly string[]): Save => ({
  taskData: { typeTaskDatas: [{ type: 16, doingTasks, completedTasks }] },
});
const recovery = (refreshTime: number): Save => ({
  resourceData: { powerRecoverDatas: [{ type: 1, refreshTime }] },
});

/**
 * The digits before the bar are the states, and the numbers after it the counts, one per card. In
 * the case below, the counts become 3 + 1 - 1 = 3, 1 + 1 - 0 = 2 and 0 + 1 - 0 = 1. If both sides
 * have changed a state, the larger one is used: the second card goes from 0 to 1 on both sides and
 * stays 1.
 */
const cards = (data: string): Save => ({
  cardData: { mainDatas: [{ matchId: '1', cardGroupDatas: [{ groupId: '5', data }] }] },
});
/** Player data with a field that only newer versions of the game know. */
const player = (version: number): Save => ({
  playerData: Object.assign(make(pb.UserPlayerDataSchema, { version }), {
    $unknown: [{ no: 99, wireType: 0, data: new Uint8Array([7]) }],
  }),
});
const firecrackers = (banger: number): Save => ({ yearsEveData: { banger } });
/**
 * Adding up the changes of 1, 2 and 3 would give 4, a status that neither side has. The larger
 * number, 3, is expected instead.
 */
const race = (status: number): Save => ({ activityData: { skyData: { status } } });
/**
 * Two entries share the activity "run" and differ only in `cupId`. If the merge took them for the
 * same entry, it would return the whole list of the server, and the player's points would be lost:
 * 20 and 5 instead of 23 and 6.
 */
const passes = (seasonPoints: number, cupPoints: number): Save => ({
  passCardData: {
    passCardDatas: [
      { activityId: 'season', levels: 1, exp: seasonPoints },
      { activityId: 'run', levels: 1, exp: cupPoints, cupId: 'cup1' },
      { activityId: 'run', levels: 1, exp: 0, cupId: 'cup2' },
    ],
  },
});

interface Case {
  readonly what: string;
  /**
   * The state from which both `server` and `own` have started. Changes are measured against it.
   */
  readonly base: Save;
  readonly server: Save;
  readonly own: Save;
  /**
   * The order of list entries counts too, because the comparison is made entry by entry.
   */
  readonly merged: Save;
}

/**
 * Amounts follow server + own - base, so 80 + 107 - 100 gives 87. An item missing on one side
 * counts as 0 there: 7 + 0 - 5 leaves 2. In the last two board cases, merging the cells alone
 * would leave item 10001 in its new cell. It is removed because the server has taken one of the
 * one that existed, so none may remain, wherever the player has put it.
 */
const cases: readonly Case[] = [
  {
    what: 'adds up the changes of an amount',
    base: diamonds(100),
    server: diamonds(80),
    own: diamonds(107),
    merged: diamonds(87),
  },
  {
    what: 'adds up the changes if both are the same',
    base: diamonds(100),
    server: diamonds(107),
    own: diamonds(107),
    merged: diamonds(114),
  },
  {
    what: 'adds up the points of each pass',
    base: passes(10, 5),
    server: passes(20, 5),
    own: passes(13, 6),
    merged: passes(23, 6),
  },
  {
    what: 'adds up the cards of a group, but not their states',
    base: cards('100|1,0,0'),
    server: cards('110|3,1,0'),
    own: cards('211|1,1,1'),
    merged: cards('211|3,2,1'),
  },
  {
    what: 'subtracts what the server has exchanged, if the player has collected more meanwhile',
    base: firecrackers(16),
    server: firecrackers(0),
    own: firecrackers(18),
    merged: firecrackers(2),
  },
  {
    what: 'does not add up other numbers than amounts',
    base: race(1),
    server: race(2),
    own: race(3),
    merged: race(3),
  },
  {
    what: 'keeps fields that only newer versions of the game know',
    base: player(1),
    server: player(2),
    own: player(3),
    merged: player(3),
  },
  {
    what: 'adds up items that both have received for the first time',
    base: received(),
    server: received(['10001', 2]),
    own: received(['10001', 2], ['10002', 1]),
    merged: received(['10001', 4], ['10002', 1]),
  },
  {
    what: 'adds only the new items if the player has taken all earlier ones meanwhile',
    base: received(['10001', 5]),
    server: received(['10001', 7]),
    own: received(),
    merged: received(['10001', 2]),
  },
  {
    what: 'removes as many items as the server has taken, if the player has received more meanwhile',
    base: received(['10001', 2]),
    server: received(),
    own: received(['10001', 5]),
    merged: received(['10001', 3]),
  },
  {
    what: 'uses the later of two times',
    base: recovery(1_700_000_000),
    server: recovery(1_700_000_100),
    own: recovery(1_700_000_200),
    merged: recovery(1_700_000_200),
  },
  {
    what: 'completes an order, and keeps another one that has arrived since',
    base: orders(['1'], []),
    server: orders([], ['1']),
    own: orders(['1', '2'], []),
    merged: orders(['2'], ['1']),
  },
  {
    what: 'removes an item from its cell, and keeps the moves in other cells',
    base: board('10001', '10002', '10003', ''),
    server: board('', '10002', '10003', ''),
    own: board('10001', '10002', '', '10003'),
    merged: board('', '10002', '', '10003'),
  },
  {
    what: 'keeps an item that the player has moved to the cell of a removed item',
    base: board('10001', '10002', ''),
    server: board('', '10002', ''),
    own: board('10002', '10001', ''),
    merged: board('10002', '', ''),
  },
  {
    what: 'removes an item that the player has moved since',
    base: board('10001', '10002', ''),
    server: board('', '10002', ''),
    own: board('', '10002', '10001'),
    merged: board('', '10002', ''),
  },
];

test.each(cases)('$what', ({ base, server, own, merged }) => {
  // The result is decoded again, so a failed case shows the fields that differ instead of bytes.
  const result = decodeParts(withServerChanges(partsIn(base), partsIn(server), partsIn(own)));
  expect(result).toEqual(decodeParts(partsIn(merged)));
});
