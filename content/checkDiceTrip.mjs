// Rules for the maps and things of the journey by dice; checkEvents.mjs runs them with the others.
import trips from './files/remote/-activity/-christmas/map.mjs';

/** What stands on a field, by its kind. The old man alone pays in passing. */
const TRIP = { kinds: 10, oldMan: '109', again: '102', onward: ['104', '105', '106'], fields: 30, places: 4 };

export function checkDiceTrip({ rowsOf, list, bad, has }) {
  const things = rowsOf('richmanthingss');
  const thingOf = (id) => things.find((row) => row.id === id);
  const bundles = (where, cell) => {
    for (const entry of list(cell)) {
      const [id, weight] = entry.split('_');
      if (!has('propss', id) || !(weight > 0)) bad(where, `"${entry}" is no bundle with its weight`);
    }
  };
  for (const row of things) {
    const where = `thing ${row.id} of the journey`;
    const paysPrizes = ['107', '110'].includes(row.eventType);
    if (row.triggerType !== (row.eventType === TRIP.oldMan ? '2' : '1'))
      bad(where, 'only the old man is met in passing (triggerType 2)');
    if (paysPrizes && !(row.eventGift1 && row.eventGift2)) bad(where, 'needs prizes below and from level 15');
    if (row.eventTime > 0 && !(row.maxNum > 0 && list(row.groundRange).length === 2))
      bad(where, 'wanders: it needs maxNum and the first and last field of its range');
    bundles(where, row.eventGift1);
    bundles(where, row.eventGift2);
  }
  const wandering = things.filter(({ eventTime }) => eventTime > 0);
  for (const { id, mapsType, groundThing } of rowsOf('richmanmapss')) {
    const where = `map ${id} of the journey`;
    const fields = (trips[mapsType]?.layers[0].objects ?? []).map(({ name }) => name.split('_')[0]);
    if (fields.join() !== Array.from({ length: TRIP.fields }, (_, i) => i + 1).join())
      bad(where, `"${mapsType}" is no way with the fields 1 to ${TRIP.fields}`);
    const ground = new Map(list(groundThing).map((entry) => entry.split('_')));
    for (const [field, thing] of ground)
      if (!thingOf(thing) || thingOf(thing).eventTime > 0 || !fields.includes(field) || field === '1')
        bad(where, `"${field}_${thing}" puts nothing that stands still on a field behind the start`);
    const kinds = new Set(
      [...ground.values(), ...wandering.map((row) => row.id)].map((each) => thingOf(each)?.eventType),
    );
    if (kinds.size < TRIP.kinds) bad(where, 'each kind of thing stands on it at least once');
    const onward = (field) => {
      const kind = thingOf(ground.get(field))?.eventType;
      const steps = kind === TRIP.again ? [1, 2, 3, 4, 5, 6] : [TRIP.onward.indexOf(kind) + 1].filter(Boolean);
      return steps.map((each) => fields[(fields.indexOf(field) + each) % fields.length]);
    };
    const isRing = (field, way) => way.includes(field) || onward(field).some((next) => isRing(next, [...way, field]));
    if (fields.some((field) => isRing(field, []))) bad(where, 'fields that move on lead in a ring');
  }
  for (const { id, target, rankGift } of rowsOf('xmasStages')) {
    if (!(target > 0)) bad(`match ${id} of the journey`, 'has no goal');
    if (list(rankGift).length !== TRIP.places || !list(rankGift).every((gift) => has('propss', gift)))
      bad(`match ${id} of the journey`, `pays a bundle for each of ${TRIP.places} places`);
  }
}
