import { TaskType } from '#data/TaskType';
import { is, list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import type { Making } from './making';

type Room = Row<'lockAreas'>;
type Thing = Row<'scenes'>;

/** Maximum price in stars. With one visit a day, a player earns about 45 stars in a visit. */
const TWO_VISITS = 100;
/** Maximum number of steps in a line of furniture. */
const LINE = 5;
/** The tutorial about rewards merges the last reward of level 1 with the same item on the board. */
const FIRST_GIFT = '10004';

export function checkLevels({ rows, bad, item }: Inspection, { seeds }: Making): void {
  const levels = rows('levels');
  levels.forEach((row, i) => {
    const where = `level ${row.id}`;
    const rewards = list(row.reward);
    if (row.id !== String(i + 1)) bad(where, 'rows must be in level order from 1');
    if (!(number(row.needxp) > 0)) bad(where, 'needs no experience');
    if (new Set(rewards).size !== rewards.length) bad(where, 'a reward stands twice');
    for (const id of rewards) item(where, id);
  });
  if (list(levels[0]?.reward).at(-1) !== FIRST_GIFT || !seeds.includes(FIRST_GIFT))
    bad(
      'level 1',
      `the last reward and one item of the first board must be ${FIRST_GIFT}: the gift guide needs the pair`,
    );
}

export function checkRooms(inspection: Inspection, { since }: Making): void {
  const { rows, bad, items } = inspection;
  const rooms = rows('lockAreas');
  const homes = rows('chapters').flatMap(({ belongArea }) => list(belongArea));
  if (rooms.filter(({ exunlockArea }) => exunlockArea === '0').length !== 1)
    bad('rooms', 'exactly one room comes first');
  rooms.forEach((room, i) => {
    const before = rooms[i - 1];
    if (before && (room.exunlockArea !== before.id || !(room.id > before.id) || room.id.length !== before.id.length))
      bad(`room ${room.id}`, 'rooms must ascend and follow each other');
    if (homes.filter((id) => id === room.id).length !== 1) bad(`room ${room.id}`, 'stands in no chapter, or in two');
    checkRoom(room, inspection);
  });
  if (homes.some((id, i) => id < (homes[i - 1] ?? ''))) bad('chapters', 'belongArea must ascend');

  const [firstOrder] = rows('mainTasks')
    .filter(({ taskType, Levelunlockid }) => is(taskType, TaskType.MainTask) && number(Levelunlockid) <= 1)
    .sort((a, b) => number(a.id) - number(b.id));
  if (!firstOrder) return;
  if (!list(firstOrder.taskItems).every((id) => since.get(items.get(id)?.ownchain ?? '') === 1))
    bad(`order ${firstOrder.id}`, 'the first order cannot be made on the first board');
  checkFirstThing(inspection, number(firstOrder.rewardMagicnum));
}

const thingsOf = ({ id }: Room, { rows }: Inspection): readonly Thing[] =>
  rows('scenes').filter(({ belongArea }) => belongArea === id);

/**
 * The first order must give enough stars for the first piece of furniture, and this piece must lift the player to level
 * 2.
 */
function checkFirstThing(inspection: Inspection, paid: number): void {
  const [room] = inspection.rows('lockAreas');
  const thing = room && thingsOf(room, inspection).find(({ unlockType }) => !unlockType);
  if (!thing) return;
  const where = `room ${room.id}`;
  if (number(thing.unlockMagicnum) > paid)
    inspection.bad(where, 'the first order must pay the first object of the first line: the guide builds it');
  if (number(thing.xpreward) < number(inspection.rows('levels')[0]?.needxp))
    inspection.bad(where, 'the first object must lift the player to level 2');
}

function checkRoom(room: Room, inspection: Inspection): void {
  const { bad, text, reward } = inspection;
  const where = `room ${room.id}`;
  const things = thingsOf(room, inspection);
  text(where, room.areaName, 8);
  text(where, room.shareMsg, 20);
  const pieces = new Set(things.map(({ buildpi }) => buildpi)).size;
  if (pieces < 8 || pieces > 12) bad(where, `${pieces} objects; 8 to 12 are wanted`);
  const steps = list(room.unlockprogress);
  if (steps.length !== list(room.unlockreward).length) bad(where, 'unlockprogress and unlockreward differ in length');
  steps.forEach((step, i) => {
    const count = Number(step);
    if (String(count) !== step || count < 1 || count > things.length || (i && count <= Number(steps[i - 1])))
      bad(where, `progress step "${step}"`);
  });
  for (const id of list(room.unlockreward)) reward(where, id);
  checkBuildLines(where, things, bad);
  for (const thing of things) {
    const price = number(thing.unlockMagicnum);
    if (!(price > 0)) bad(`object ${thing.id}`, 'costs nothing');
    if (price > TWO_VISITS) bad(`object ${thing.id}`, `costs more than two visits bring (${TWO_VISITS})`);
    text(`object ${thing.id}`, thing.buildName, 8);
  }
}

/** A line starts with a piece without a condition. Each other piece needs the one before. */
function checkBuildLines(where: string, things: readonly Thing[], bad: Inspection['bad']): void {
  const reached = new Set<Thing>();
  for (const root of things.filter(({ unlockType }) => !unlockType)) {
    const line: Thing[] = [];
    for (let at: Thing | undefined = root; at && !line.includes(at); ) {
      line.push(at);
      reached.add(at);
      const before: Thing = at;
      at = things.find(({ unlockType }) => unlockType === before.id);
    }
    if (line.length > LINE) bad(where, `the line of ${root.id} has ${line.length} objects, ${LINE} fit`);
  }
  for (const thing of things) if (!reached.has(thing)) bad(`object ${thing.id}`, 'no build line reaches it');
}
