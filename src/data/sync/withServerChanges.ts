import { fromJson, type JsonObject, type JsonValue, toJson } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { decodeParts, encodeParts, type PartBytes, sameBytes } from '../models/saveBytes';
import { OPERATION_LOG_PART, partsOf } from '../models/saveParts';

type Json = JsonValue | undefined;

/** Larger numbers in a save are Unix times in seconds, not amounts. */
const MAX_AMOUNT = 1e9;
/** Numbers of the parts with the board and the warehouse. */
const PARTS_WITH_ITEMS: readonly number[] = [3, 5];

/**
 * Returns the parts of the save on this device, with the changes that the server has made.
 *
 * `base` is the save that the server has changed, `server` is the result, and `own` is the save on this device, which
 * is also based on `base`. If server and player have changed the same number, both changes count. If they have changed
 * another value, that of the server is used, unless one of them has removed it.
 */
export function withServerChanges(base: PartBytes, server: PartBytes, own: PartBytes): PartBytes {
  const changed = [...server.keys()].filter(
    (no) => no !== OPERATION_LOG_PART && !isSamePart(base, server, no) && !isSamePart(own, server, no),
  );
  const [bothChanged, taken] = partition(changed, (no) => !isSamePart(base, own, no));
  const result = new Map(own);
  for (const no of taken) result.set(no, server.get(no) ?? EMPTY);
  if (!bothChanged.length) return result;
  const [baseJson, serverJson, ownJson] = [base, server, own].map((parts) => jsonOf(parts, bothChanged));
  const merged = fromJson(pb.UserDataSchema, merge(baseJson, serverJson, ownJson) as JsonValue);
  for (const [no, bytes] of encodeParts(partsOf(merged))) result.set(no, bytes);
  const hasItems = bothChanged.some((no) => PARTS_WITH_ITEMS.includes(no));
  return hasItems ? withoutTakenItems(base, server, own, result) : result;
}

/**
 * Removes items that the server has taken, for example for an order, if the player has moved them to another place
 * meanwhile.
 */
function withoutTakenItems(...saves: readonly [PartBytes, PartBytes, PartBytes, PartBytes]): PartBytes {
  const [base, server, own, merged] = saves.map(decodeParts) as [pb.UserData, pb.UserData, pb.UserData, pb.UserData];
  for (const id of new Set(placesIn(base).map(({ item }) => item?.id))) {
    const count = (save: pb.UserData) => placesIn(save).filter(({ item }) => item && item.id === id).length;
    const taken = count(base) - count(server);
    const surplus = taken > 0 ? count(merged) - (count(own) - taken) : 0;
    const places = placesIn(merged).filter(({ item }) => item?.id === id);
    for (const place of places.slice(0, Math.max(0, surplus))) place.item = undefined;
  }
  return encodeParts(partsOf(merged));
}

/** Board cells and slots of the warehouse. */
const placesIn = ({ boardData, propertyData }: pb.UserData) => [
  ...(boardData?.grids ?? []),
  ...(propertyData?.warehouseGrids ?? []),
];

const EMPTY = new Uint8Array();

const isSamePart = (one: PartBytes, other: PartBytes, no: number): boolean =>
  sameBytes(one.get(no) ?? EMPTY, other.get(no) ?? EMPTY);

const partition = <Item>(items: readonly Item[], isFirst: (item: Item) => boolean): [Item[], Item[]] => [
  items.filter(isFirst),
  items.filter((item) => !isFirst(item)),
];

const jsonOf = (parts: PartBytes, numbers: readonly number[]): JsonValue =>
  toJson(pb.UserDataSchema, decodeParts(new Map([...parts].filter(([no]) => numbers.includes(no)))), {
    alwaysEmitImplicit: true,
  });

function merge(base: Json, server: Json, own: Json): Json {
  if (isSame(base, server)) return own;
  if (isSame(base, own)) return server;
  if (Array.isArray(server) && Array.isArray(own)) return mergeLists(Array.isArray(base) ? base : [], server, own);
  if (isObject(server) && isObject(own)) {
    const known = isObject(base) ? base : {};
    const names = Object.keys({ ...own, ...server });
    return defined(names.map((each) => [each, merge(known[each], server[each], own[each])]));
  }
  if ([base, server, own].every((value) => value === undefined || typeof value === 'number'))
    return mergeNumbers(Number(base ?? 0), Number(server ?? 0), Number(own ?? 0));
  return server === undefined || own === undefined ? own : server;
}

const mergeNumbers = (base: number, server: number, own: number): number =>
  Math.max(server, own) > MAX_AMOUNT ? Math.max(server, own) : Math.max(0, own + server - base);

/** Merges the items that have the same key. New items of the server come first, like newly received items. */
function mergeLists(base: readonly Json[], server: readonly Json[], own: readonly Json[]): Json {
  const keyOf = findKey([base, server, own]);
  if (!keyOf) return [...server] as JsonValue;
  const textOf = (item: Json) => JSON.stringify(keyOf(item));
  const [baseItems, serverItems, ownItems] = [base, server, own].map(
    (items) => new Map(items.map((item) => [textOf(item), item])),
  );
  const keys = new Set([...server.map(textOf).filter((key) => !ownItems?.has(key)), ...own.map(textOf)]);
  return [...keys].flatMap((key) => {
    const [baseItem, serverItem, ownItem] = [baseItems, serverItems, ownItems].map((items) => items?.get(key));
    if (isSame(baseItem, serverItem)) return ownItem ?? [];
    if (isSame(baseItem, ownItem)) return serverItem ?? [];
    // A missing item counts as one that contains only the key, so its amounts are 0.
    const emptyItem = keyOf(baseItem ?? ownItem ?? serverItem);
    const merged = merge(baseItem ?? emptyItem, serverItem ?? emptyItem, ownItem ?? emptyItem);
    return merged === undefined || (baseItem && !(serverItem && ownItem) && isEmpty(merged, emptyItem)) ? [] : merged;
  });
}

/** True if the item contains only its key, and amounts of 0. */
const isEmpty = (item: Json, key: Json): boolean =>
  isObject(item) && isObject(key) && Object.entries(item).every(([name, value]) => name in key || !value);

/**
 * Returns a function that returns the key of an item: its first fields, as many as are needed to tell the items of each
 * list apart. undefined if a list contains equal items.
 */
function findKey(lists: readonly (readonly Json[])[]): ((item: Json) => Json) | undefined {
  const names = [...new Set(lists.flat().flatMap((item) => (isObject(item) ? Object.keys(item) : [])))];
  const keys = names.map((_, i) => (item: Json) => {
    const fields = isObject(item) ? item : {};
    return Object.fromEntries(names.slice(0, i + 1).map((name) => [name, fields[name] ?? 0]));
  });
  return [...keys, (item: Json) => item].find((keyOf) =>
    lists.every((list) => new Set(list.map((item) => JSON.stringify(keyOf(item)))).size === list.length),
  );
}

const isObject = (value: Json): value is JsonObject =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isSame = (one: Json, other: Json): boolean => JSON.stringify(one) === JSON.stringify(other);
const defined = (fields: readonly (readonly [string, Json])[]): JsonObject =>
  Object.fromEntries(fields.flatMap(([name, value]) => (value === undefined ? [] : [[name, value]])));
