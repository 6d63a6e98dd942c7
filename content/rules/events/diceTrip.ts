/*
 * Checks the things, maps and matches of the dice journey. `checkThing` looks at one row by
 * itself, while `checkMap` combines a row with the fields of its map file and the things that are
 * put on them. From this combination it also follows the moves within one turn, to find a chain of
 * fields that never ends.
 */
import trips from '../../files/remote/-activity/-christmas/map.mjs';
import { headOf, list, number, type Row } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Number of fields on the map, minimum number of kinds of objects on them, and number of places in a match. */
const TRIP = { fields: 30, kinds: 10, places: 4 };
/**
 * Values of `eventType`, the effect of an object on the map. `OLD_MAN` also affects players who only pass him. With
 * `ROLL_AGAIN` and `STEP_TYPES`, the player moves on in the same turn.
 */
const OLD_MAN = '109';
const REWARD_TYPES = ['107', '110'];
const ROLL_AGAIN = '102';
const STEP_TYPES = ['104', '105', '106'];

type Thing = Row<'richmanthingss'>;

export function checkDiceTrip(inspection: Inspection): void {
  const { rows, report, has } = inspection;
  for (const thing of rows('richmanthingss')) checkThing(thing, inspection);
  for (const map of rows('richmanmapss')) checkMap(map, inspection);
  for (const { id, target, rankGift } of rows('xmasStages')) {
    const where = `match ${id} of the journey`;
    if (!(number(target) > 0)) report(where, 'needs a goal above 0');
    if (list(rankGift).length !== TRIP.places || !list(rankGift).every((gift) => has('propss', gift)))
      report(where, `needs a bundle for each of ${TRIP.places} places`);
  }
}

/**
 * A thing with an `eventTime` above 0 moves. Such things have a range of fields and must not be in
 * the `groundThing` list of a map.
 */
const isMoving = ({ eventTime }: Thing): boolean => number(eventTime) > 0;

function checkThing(thing: Thing, { report, has }: Inspection): void {
  const where = `thing ${thing.id} of the journey`;
  if (thing.triggerType !== (thing.eventType === OLD_MAN ? '2' : '1'))
    report(where, 'only the bear (eventType 109) has triggerType 2, all others 1');
  if (REWARD_TYPES.includes(thing.eventType) && !(thing.eventGift1 && thing.eventGift2))
    report(where, 'needs rewards for players below level 15 (eventGift1) and for others (eventGift2)');
  if (isMoving(thing) && !(number(thing.maxNum) > 0 && list(thing.groundRange).length === 2))
    report(where, 'moves, so it needs maxNum and the first and last field of its range');
  // An entry has the form bundle_weight, so "123_40" means the bundle 123 with the weight 40.
  for (const entry of [...list(thing.eventGift1), ...list(thing.eventGift2)]) {
    const [bundle, weight] = entry.split('_');
    if (!has('propss', bundle) || !(number(weight) > 0)) report(where, `"${entry}" must be a bundle and its weight`);
  }
}

function checkMap({ id, mapsType, groundThing }: Row<'richmanmapss'>, { rows, row, report }: Inspection): void {
  const where = `map ${id} of the journey`;
  const fields = (trips[mapsType]?.layers[0].objects ?? []).map(({ name }) => headOf(name));
  // The order of the objects in the file matters, not only their names, because `nextFields`
  // counts its steps by the index in `fields`.
  if (fields.length !== TRIP.fields || fields.some((field, i) => field !== String(i + 1)))
    report(where, `"${mapsType}" is no map with the fields 1 to ${TRIP.fields}`);
  const things = new Map<string, Thing | undefined>();
  for (const entry of list(groundThing)) {
    const [field = '', what] = entry.split('_');
    const thing = row('richmanthingss', what);
    // Unknown things are stored as undefined. They are reported below, and `nextFields` then
    // treats their field as empty.
    things.set(field, thing);
    if (!thing || isMoving(thing) || !fields.includes(field) || field === '1')
      report(where, `"${entry}" must put a thing that does not move on a field after the start`);
  }
  // Moving things are not in `groundThing`, so their kinds are added from the table.
  const kinds = new Set(
    [...things.values(), ...rows('richmanthingss').filter(isMoving)].map((each) => each?.eventType),
  );
  if (kinds.size < TRIP.kinds) report(where, 'needs at least one thing of each kind');

  /** Returns the fields to which a player can move on from `field` in the same turn. */
  const nextFields = (field: string): readonly string[] => {
    const kind = things.get(field)?.eventType ?? '';
    // The index in `STEP_TYPES` gives the number of steps: 104 moves 1 field, 105 moves 2 and 106
    // moves 3. For other kinds, `indexOf` returns -1, the sum is 0, and `filter(Boolean)` removes
    // it, so the turn ends there. A new roll can give 1 to 6, so all six fields are followed.
    const steps = kind === ROLL_AGAIN ? [1, 2, 3, 4, 5, 6] : [STEP_TYPES.indexOf(kind) + 1].filter(Boolean);
    // The map is a ring: 3 steps from field 29 (index 28) lead to index 31 % 30 = 1, which is
    // field 2.
    return steps.map((each) => fields[(fields.indexOf(field) + each) % fields.length] ?? '');
  };
  // `way` contains the fields already visited in this turn. A field that comes up again closes a
  // circle. Without this stop, the recursion would not end on such a map.
  const isCircle = (field: string, way: readonly string[]): boolean =>
    way.includes(field) || nextFields(field).some((next) => isCircle(next, [...way, field]));
  if (fields.some((field) => isCircle(field, [])))
    report(where, 'some fields move a player in a circle without an end');
}
