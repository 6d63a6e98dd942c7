import { isDeepStrictEqual } from 'node:util';
import type { UserData } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { TABLES } from '../players/cachedSave';
import type { Amounts } from './ResourceCounter';

const { levels, mergeItems } = readConfig([TABLES]);

/** Returns the number of each item on the board, in the warehouse and among the received items. */
export function countItems(save: object): Amounts {
  const { boardData, propertyData } = save as UserData;
  const items: Record<string, number> = {};
  const add = (id = '', count = 1) => {
    if (id) items[id] = (items[id] ?? 0) + count;
  };
  for (const { item } of boardData?.grids ?? []) add(item?.id);
  for (const { item } of propertyData?.warehouseGrids ?? []) add(item?.id);
  for (const { itemId, count } of propertyData?.unclaimedDatas ?? []) add(itemId, count);
  return items;
}

export const compareAmounts = (what: string, before: Amounts, after: Amounts): string[] =>
  [...new Set([...Object.keys(before), ...Object.keys(after)])].flatMap((id) => {
    const [had = 0, has = 0] = [before[id], after[id]];
    return had === has ? [] : [`${what} ${id}: ${had} became ${has}`];
  });

/** The item that a burst bubble leaves on the board. */
const BURST_BUBBLE_ITEM = '10215';
const ignoreBurstBubbles = (before: Amounts, after: Amounts): Amounts => {
  const { [BURST_BUBBLE_ITEM]: had = 0 } = before;
  const { [BURST_BUBBLE_ITEM]: has = 0, ...others } = after;
  return { ...others, [BURST_BUBBLE_ITEM]: Math.min(had, has) };
};

/** Item lines whose items may disappear when their event ends. */
const EVENT_LINES = ['20050', '20049', '20039'];
const eventItems = mergeItems.filter(({ ownchain }) => EVENT_LINES.includes(ownchain)).map(({ id }) => id);
const removeEndedEventItems = (before: Amounts, after: Amounts): Amounts =>
  Object.fromEntries(Object.entries(before).filter(([id]) => after[id] || !eventItems.includes(id)));

/**
 * Adds the items for the level-ups from `level` to `reached`. This is needed because a level-up can be delayed until
 * the game has started again.
 */
const addLevelRewards = (before: Amounts, level: number, reached: number): Amounts => {
  const items: Record<string, number> = { ...before };
  const gifts = levels.filter(({ id }) => level > 0 && Number(id) >= level && Number(id) < reached);
  for (const id of gifts.flatMap(({ reward }) => reward.split(','))) items[id] = (items[id] ?? 0) + 1;
  return items;
};

/** Items and level of the player when a page was closed. */
export interface PageEnd {
  readonly items: Amounts;
  readonly level: number;
  /** True if the page did not wait for answers of the server. The next page may then have more items. */
  readonly isAbrupt: boolean;
}

/** Returns a line for each item whose number has changed unexpectedly while the game was closed. */
export function findChangedItems({ items, level, isAbrupt }: PageEnd, found: Amounts, reached: number): string[] {
  const before = removeEndedEventItems(addLevelRewards(items, level, reached), found);
  const after = ignoreBurstBubbles(before, found);
  const most = (id: string, count: number) => (isAbrupt ? Math.min(count, before[id] ?? 0) : count);
  const counted = Object.fromEntries(Object.entries(after).map(([id, count]) => [id, most(id, count)]));
  return compareAmounts('While the page was closed, item', before, counted);
}

/** Returns a line for each field in which two records differ. */
export function findDifferences(where: string, ours: unknown, theirs: unknown): string[] {
  if (isDeepStrictEqual(ours, theirs)) return [];
  if (!isRecord(ours) || !isRecord(theirs)) return [`${where} ${JSON.stringify(theirs)}, not ${JSON.stringify(ours)}`];
  const names = new Set([...Object.keys(ours), ...Object.keys(theirs)]);
  return [...names].flatMap((name) => findDifferences(`${where} ${name}`, ours[name], theirs[name]));
}

/** Fields of the save in which a new page may differ from a page that was left open. */
const EXPECTED_CHANGES =
  /^ (playerData|resourceData|shopData|statisticData)\b|^( \w+)* (requestTime|activityGiftPacks|roseTaskId)\b/;
/** Differences that a burst bubble causes. */
const BUBBLE_CHANGES = new RegExp(
  `^ boardData (bubbles |grids \\d+ item {"id":"${BURST_BUBBLE_ITEM}".*, not undefined$)`,
);

/**
 * Returns the differences between a page that was left open over midnight and a new page, except for the expected ones.
 */
export const findMissedChanges = (stayed: object, fresh: object): string[] =>
  findDifferences('', stayed, fresh).filter(
    (difference) => !EXPECTED_CHANGES.test(difference) && !BUBBLE_CHANGES.test(difference),
  );

const isRecord = (value: unknown): value is Readonly<Record<string, unknown>> =>
  typeof value === 'object' && value !== null;
