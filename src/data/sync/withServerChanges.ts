import type * as pb from '#schema/pb';
import { type MergeRule, mergeRuleOf } from '../models/mergeRules';
import { decodeParts, encodeParts, type PartBytes, sameBytes } from '../models/saveBytes';
import { OPERATION_LOG_PART, partNumbers, partsOf } from '../models/saveParts';

type Fields = Readonly<Record<string, unknown>> & { readonly $typeName: string };

/** Numbers of the parts with the board and the warehouse. */
const PARTS_WITH_ITEMS = partNumbers('boardData', 'propertyData');

/**
 * Returns the save on this device, with the changes that the server has made.
 *
 * `base` is the save that the server has changed, and `server` is the result. `own` is the save on this device, which is
 * also based on `base`. If both have changed the same number, mergeRules.ts decides. Of other values, that of the server
 * is used, unless one of the two has removed it.
 */
export function withServerChanges(base: PartBytes, server: PartBytes, own: PartBytes): PartBytes {
  const changed = changedParts(base, server);
  const bothChanged = changed.filter((no) => !isSamePart(base, own, no));
  const [baseSave, serverSave, ownSave] = [base, server, own].map((parts) => decodeOnly(bothChanged, parts));
  const merged = encodeParts(partsOf(merge(baseSave, serverSave, ownSave) as pb.UserData));
  const result = new Map([...own, ...[...server].filter(([no]) => changed.includes(no)), ...merged]);
  const hasItems = bothChanged.some((no) => PARTS_WITH_ITEMS.includes(no));
  return hasItems ? withoutTakenItems(base, server, own, result) : result;
}

/** Returns the numbers of the parts that the server has changed. The log of gains does not count. */
export const changedParts = (base: PartBytes, server: PartBytes): readonly number[] =>
  [...server.keys()].filter((no) => no !== OPERATION_LOG_PART && !isSamePart(base, server, no));

/**
 * Removes items that the server has taken, for example for an order, if the player has moved them to another place
 * meanwhile.
 */
function withoutTakenItems(base: PartBytes, server: PartBytes, own: PartBytes, merged: PartBytes): PartBytes {
  const idsIn = (parts: PartBytes) =>
    placesIn(decodeOnly(PARTS_WITH_ITEMS, parts)).flatMap(({ item }) => item?.id ?? []);
  const [baseIds, serverIds, ownIds] = [idsIn(base), idsIn(server), idsIn(own)];
  const save = decodeOnly(PARTS_WITH_ITEMS, merged);
  for (const id of new Set(baseIds)) {
    const count = (ids: readonly string[]) => ids.filter((each) => each === id).length;
    const taken = count(baseIds) - count(serverIds);
    const places = placesIn(save).filter(({ item }) => item?.id === id);
    const surplus = taken > 0 ? places.length - (count(ownIds) - taken) : 0;
    for (const place of places.slice(0, Math.max(0, surplus))) place.item = undefined;
  }
  return new Map([...merged, ...encodeParts(partsOf(save))]);
}

/** Board cells and slots of the warehouse. */
const placesIn = ({ boardData, propertyData }: pb.UserData) => [
  ...(boardData?.grids ?? []),
  ...(propertyData?.warehouseGrids ?? []),
];

const decodeOnly = (numbers: readonly number[], parts: PartBytes): pb.UserData =>
  decodeParts(new Map([...parts].filter(([no]) => numbers.includes(no))));

const EMPTY = new Uint8Array();

const isSamePart = (one: PartBytes, other: PartBytes, no: number): boolean =>
  sameBytes(one.get(no) ?? EMPTY, other.get(no) ?? EMPTY);

/** Merges the three values of a field. `rule` is the rule for this field. */
function merge(base: unknown, server: unknown, own: unknown, rule?: MergeRule): unknown {
  if (isSame(base, server)) return own;
  if (isSame(base, own)) return server;
  if (Array.isArray(server) && Array.isArray(own)) return mergeLists(Array.isArray(base) ? base : [], server, own);
  if (isMessage(server) && isMessage(own)) {
    const known: Partial<Fields> = isMessage(base) ? base : {};
    const ruleOf = (field: string) => mergeRuleOf(own.$typeName, field);
    const names = Object.keys({ ...own, ...server });
    return Object.fromEntries(names.map((each) => [each, merge(known[each], server[each], own[each], ruleOf(each))]));
  }
  if (rule === 'cards' && server && own) return mergeCards(base, server, own);
  if (rule === 'sum') return Math.max(0, Number(own ?? 0) + Number(server ?? 0) - Number(base ?? 0));
  if (typeof server === 'number' && typeof own === 'number') return Math.max(server, own);
  return server === undefined || own === undefined ? own : server;
}

interface Card {
  readonly state: number;
  readonly count: number;
}

/** Merges the texts of a group of cards. For example, "210|1,3,0" contains the states and the numbers of three cards. */
function mergeCards(base: unknown, server: unknown, own: unknown): string {
  const cards = mergeLists(cardsIn(base), cardsIn(server), cardsIn(own)) as readonly Card[];
  return `${cards.map(({ state }) => state).join('')}|${cards.map(({ count }) => count).join()}`;
}

function cardsIn(group: unknown): readonly Card[] {
  const [states = '', counts = ''] = String(group ?? '').split('|');
  const numbers = counts.split(',').map(Number);
  return [...states].map((state, id) => ({ $typeName: 'Card', id, state: Number(state), count: numbers[id] ?? 0 }));
}

/** Merges the items that have the same key. New items of the server come first, like newly received items. */
function mergeLists(base: readonly unknown[], server: readonly unknown[], own: readonly unknown[]): unknown {
  const [baseItems, serverItems, ownItems] = [itemsByKey(base), itemsByKey(server), itemsByKey(own)];
  if (serverItems.size < server.length || ownItems.size < own.length) return server;
  return [...[...serverItems.keys()].filter((key) => !ownItems.has(key)), ...ownItems.keys()].flatMap((key) => {
    const [baseItem, serverItem, ownItem] = [baseItems.get(key), serverItems.get(key), ownItems.get(key)];
    if (isSame(baseItem, serverItem)) return ownItem ?? [];
    if (isSame(baseItem, ownItem)) return serverItem ?? [];
    // A missing item counts as one that contains only the key, so its amounts are 0.
    const emptyItem = keyOf(baseItem ?? ownItem ?? serverItem);
    const merged = merge(baseItem ?? emptyItem, serverItem ?? emptyItem, ownItem ?? emptyItem);
    return baseItem && !(serverItem && ownItem) && isEmpty(merged) ? [] : merged;
  });
}

const itemsByKey = (items: readonly unknown[]): ReadonlyMap<string, unknown> =>
  new Map(items.map((item) => [JSON.stringify(keyOf(item)), item]));

const keyOf = (item: unknown): unknown =>
  isMessage(item) ? Object.fromEntries(Object.entries(item).filter(([name]) => isKey(item, name))) : item;

const isKey = ({ $typeName }: Fields, field: string): boolean =>
  field === '$typeName' || mergeRuleOf($typeName, field) === 'key';

/** True if the item contains only its key, and amounts of 0. */
const isEmpty = (item: unknown): boolean =>
  isMessage(item) && Object.entries(item).every(([name, value]) => isKey(item, name) || !value);

const isMessage = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && '$typeName' in value;
const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);
