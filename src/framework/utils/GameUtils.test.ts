/*
 * Checks small helpers for texts, numbers, lists, random values, clicks, delays and requests. Pure
 * functions are compared in one table. The other tests replace what they depend on: a fixed random
 * source, a clock that is a variable, a scheduler stepped by hand and a fake HTTP port.
 */
import { beforeEach, expect, test } from 'vitest';
import { engine } from '#engine/Engine';
import { connectPorts, type HttpReply, resetPorts } from '../host/ports';
import { delayPromise, GameUtils } from './GameUtils';
import { HashObject } from './HashObject';
import { groupBy, intersection, pick, range, remove, replaceAll, shuffle, stringToBinary } from './lists';
import { RandomGenerator } from './RandomGenerator';

beforeEach(() => {
  resetPorts();
  connectPorts({ log: () => undefined });
});

// The results are computed while this table is built, before `beforeEach` runs, so they must not
// depend on the ports set there. Some rows fix edge cases: 999995 gives "1000.00K", as the unit is
// chosen before rounding, and "aabb" becomes empty, as removing "ab" creates a new "ab".
// `stringToBinary` keeps the low byte of each UTF-16 unit: "Ā" is 0x0100 and gives 0, and the
// emoji is 0xD83C 0xDF53 and gives 60 and 83.
test.each<[unknown, unknown]>([
  [GameUtils.camelCaseToUnderScore('TutorialView'), 'tutorial_view'],
  [GameUtils.camelCaseToUnderScore('ABC'), 'a_b_c'],
  [GameUtils.camelCaseToUnderScore('A_B'), 'a__b'],
  [GameUtils.camelCaseToUnderScore('Board2View'), 'board2_view'],
  [GameUtils.underScoreToCamelCase('game_board_view'), 'gameBoardView'],
  [GameUtils.underScoreToCamelCase('_abc'), 'Abc'],
  [GameUtils.formatSeconds(59.9), '00:59'],
  [GameUtils.formatSeconds(3600), '01:00:00'],
  [GameUtils.formatSeconds(360000), '100:00:00'],
  [GameUtils.formatNumber(9999), '9999'],
  [GameUtils.formatNumber(-20000), '-20000'],
  [GameUtils.formatNumber(12345), '12.35K'],
  [GameUtils.formatNumber(10125), '10.13K'],
  [GameUtils.formatNumber(999995), '1000.00K'],
  [GameUtils.formatNumber(1005000), '1.00M'],
  [GameUtils.formatNumber(2.5e9), '2.50B'],
  [GameUtils.randomInt(5, 5), 5],
  [GameUtils.randomInt(5, 3), 0],
  [range(4), [0, 1, 2, 3]],
  [range(3, 3), []],
  [range(-1), []],
  [pick(['a', 'b'], 3), []],
  [replaceAll('aabb', 'ab', ''), ''],
  [replaceAll('a-b-c', '-', ''), 'abc'],
  [intersection([3, 1, 3, 2], [2, 3]), [3, 2]],
  [
    [...groupBy(['kiwi', 'fig', 'plum'], (word) => word.length)],
    [
      [4, ['kiwi', 'plum']],
      [3, ['fig']],
    ],
  ],
  [[...stringToBinary('aĀ🍓')], [97, 0, 60, 83]],
])('returns the expected value: %j', (result, expected) => expect(result).toEqual(expected));

test('returns the same random numbers for the same seed', () => {
  const seeds = [1];
  for (let draw = 0; draw < 4; draw++) seeds.push(RandomGenerator.updateSeed(seeds.at(-1) ?? 0));
  // Compared exactly, so a change in the arithmetic or its rounding, which would alter all later
  // draws of a known seed, fails here.
  expect(seeds).toEqual([1, 1103527590, 377401600, 333417792, 314102912]);
  expect(RandomGenerator.updateSeed(2147483647)).toBe(1043980800);
  const generator = new RandomGenerator(1);
  // The first draw is the seed itself divided by 2 ** 31. The seed is updated for the next draw.
  expect([generator.random(), generator.random()]).toEqual([1 / 2 ** 31, 1103527590 / 2 ** 31]);
  expect(new RandomGenerator().seed).toBeGreaterThan(0);
});

test('computes the expected hash of a name', () => {
  const named = new HashObject();
  named.name = 'abc';
  // With the character codes 97, 98 and 99, this is (97 * 31 + 98) * 31 + 99.
  expect(named.hash).toBe(96354);
  named.name = 'sync_user_data and something long enough to overflow';
  // A long name must wrap around to a signed 32-bit integer, so the hash may be negative.
  expect(Number.isInteger(named.hash) && Math.abs(named.hash) <= 2 ** 31).toBe(true);
});

test('shuffles a copy with the same elements', () => {
  const cards = range(20);
  // A fixed random source gives the same order in each run, so the next check cannot fail by
  // chance.
  const shuffled = shuffle(cards, () => 0);
  expect(shuffled).not.toEqual(cards);
  expect([...shuffled].sort((a, b) => a - b)).toEqual(cards);
  // Changes the list in place, which leaves only 0 and 1.
  remove(shuffled, (card) => card >= 2);
  expect(shuffled).toHaveLength(2);
  // 32 lower-case hexadecimal digits without dashes. The 13th is 4.
  expect(GameUtils.UUID()).toMatch(/^[\da-f]{12}4[\da-f]{3}[89a-f][\da-f]{15}$/);
});

test('ignores a second click within the cool-down time, even on another object', () => {
  let now = 5000;
  connectPorts({ clock: { now: () => now, after: () => () => undefined } });
  const pressed: string[] = [];
  class Shop {
    constructor(readonly name: string) {}
  }
  const buy = GameUtils.buttonCool(1000)(function (this: Shop, what: string) {
    pressed.push(`${this.name} ${what}`);
  });
  buy.call(new Shop('one'), 'pear');
  // Exactly 1000 ms after the first click is still too early. One more millisecond is enough, so
  // the ignored click has not restarted the cool-down.
  now += 1000;
  buy.call(new Shop('two'), 'plum');
  now += 1;
  buy.call(new Shop('two'), 'fig');
  expect(pressed).toEqual(['one pear', 'two fig']);
});

test('delays by game time, and rejects if the callback throws', async () => {
  const order: string[] = [];
  const waited = delayPromise(0.5, () => void order.push('done'));
  const failed = delayPromise(0.5, () => {
    throw new Error('no end');
  });
  engine.scheduler.step(0.4, () => undefined);
  // Lets waiting promise callbacks run, so a delay that ended too early could put "done" before
  // "early".
  await Promise.resolve();
  order.push('early');
  engine.scheduler.step(0.1, () => undefined);
  await waited;
  await expect(failed).rejects.toThrow('no end');
  expect(order).toEqual(['early', 'done']);
});

// The replies are functions, so the rejected promise is created only when its test runs. Only
// status 200 with a body counts as success.
test.each<[string, () => Promise<HttpReply>, boolean, string | null]>([
  ['a response', async () => ({ status: 200, bytes: new TextEncoder().encode('好') }), true, '好'],
  ['an empty response', async () => ({ status: 200, bytes: new Uint8Array() }), false, null],
  ['a refusal', async () => ({ status: 500, bytes: stringToBinary('no') }), false, null],
  ['no response', () => Promise.reject(new Error('offline')), false, null],
])('a post with %s', async (_, reply, ok, text) => {
  connectPorts({ http: { post: () => ({ reply: reply(), abort: () => undefined }) } });
  const answer = new Promise((resolve) => {
    GameUtils.httpRequest('/del?uid=1', '', (...result) => resolve(result));
  });
  expect(await answer).toEqual([ok, text]);
});
