import { existsSync, readFileSync } from 'node:fs';
import { TaskType } from '#data/enums/TaskType';
import { is, list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import type { Making } from './making';

type Room = Row<'lockAreas'>;
type Furniture = Row<'scenes'>;

/** Maximum price of a piece of furniture, in stars. */
const MAX_PRICE = 100;
/** Maximum number of pieces in a line of furniture. In a line, each piece needs the one before. */
const MAX_STEPS = 5;
const LEVELS_PER_ROOM = 4;
/**
 * Id of the item that is the last reward of player level 1. In a tutorial, the player merges it with the same item on
 * the board.
 */
const TUTORIAL_ITEM = '10004';

export function checkLevels({ rows, report, item }: Inspection, { seeds }: Making): void {
  const levels = rows('levels');
  levels.forEach((row, i) => {
    const where = `level ${row.id}`;
    const rewards = list(row.reward);
    if (row.id !== String(i + 1)) report(where, 'rows must be in level order from 1');
    if (!(number(row.needxp) > 0)) report(where, 'needs no experience');
    if (new Set(rewards).size !== rewards.length) report(where, 'a reward is listed twice');
    for (const id of rewards) item(where, id);
  });
  if (list(levels[0]?.reward).at(-1) !== TUTORIAL_ITEM || !seeds.includes(TUTORIAL_ITEM))
    report(
      'level 1',
      `the last reward and one item of the first board must be ${TUTORIAL_ITEM}: the gift guide needs the pair`,
    );
}

export function checkRooms(inspection: Inspection, { since }: Making): void {
  const { rows, report, items } = inspection;
  const rooms = rows('lockAreas');
  const homes = rows('chapters').flatMap(({ belongArea }) => list(belongArea));
  if (rooms.filter(({ exunlockArea }) => exunlockArea === '0').length !== 1)
    report('rooms', 'exactly one room must be the first (exunlockArea 0)');
  rooms.forEach((room, i) => {
    const before = rooms[i - 1];
    if (before && (room.exunlockArea !== before.id || !(room.id > before.id) || room.id.length !== before.id.length))
      report(`room ${room.id}`, 'each room must follow the one before (exunlockArea) and have a higher id');
    if (homes.filter((id) => id === room.id).length !== 1)
      report(`room ${room.id}`, 'must belong to exactly one chapter');
    checkRoom(room, inspection);
    checkExperience(room, i, inspection);
  });
  if (homes.some((id, i) => id < (homes[i - 1] ?? ''))) report('chapters', 'belongArea must ascend');

  const [firstOrder] = rows('mainTasks')
    .filter(({ taskType, Levelunlockid }) => is(taskType, TaskType.MainTask) && number(Levelunlockid) <= 1)
    .sort((a, b) => number(a.id) - number(b.id));
  if (!firstOrder) return;
  if (!list(firstOrder.taskItems).every((id) => since.get(items.get(id)?.ownchain ?? '') === 1))
    report(`order ${firstOrder.id}`, 'the items of the first order cannot be made at the start');
  checkFirstThing(inspection, number(firstOrder.rewardMagicnum));
}

/** The tables of rooms and of their furniture, and the folder of their prefabs: main rooms, event rooms, cup rooms. */
const ROOM_TABLES = [
  ['lockAreas', 'scenes', '-rooms'],
  ['vipareas', 'vipscenes', '-activityroom'],
  ['challengeLockAreas', 'challengeScenes', '-cuproom'],
] as const;

/** Checks that each piece of furniture has a position in its room, and that the last reward comes with the last piece. */
export function checkFurniture({ rows, report }: Inspection): void {
  for (const [rooms, furniture, folder] of ROOM_TABLES)
    for (const { id, unlockprogress } of rows(rooms)) {
      const purchases = rows(furniture).filter(({ belongArea }) => belongArea === id);
      const last = number(list(unlockprogress).at(-1));
      if (last !== purchases.length)
        report(
          `${rooms} ${id}`,
          `the last reward comes after ${last} of ${purchases.length} purchases (unlockprogress)`,
        );
      const prefab = `content/prefabs/remote/${folder}/-room${id}/bg/room.ts`;
      const file = new URL(`../../${prefab}`, import.meta.url);
      const placed: readonly string[] = (existsSync(file) && readFileSync(file, 'utf8').match(/\d{7}/g)) || [];
      // A step that takes several purchases is in the prefab once: "1070101" stands for 10701011, 10701012 and 1070101.
      for (const purchase of purchases)
        if (!placed.includes(purchase.id.slice(0, 7))) report(`object ${purchase.id}`, `has no position in ${prefab}`);
    }
}

const furnitureOf = ({ id }: Room, { rows }: Inspection): readonly Furniture[] =>
  rows('scenes').filter(({ belongArea }) => belongArea === id);

/**
 * Checks that the first order gives enough stars for the first piece of furniture, and that this piece lifts the player
 * to level 2.
 */
function checkFirstThing(inspection: Inspection, paid: number): void {
  const [room] = inspection.rows('lockAreas');
  const thing = room && furnitureOf(room, inspection).find(({ unlockType }) => !unlockType);
  if (!thing) return;
  const where = `room ${room.id}`;
  if (number(thing.unlockMagicnum) > paid)
    inspection.report(where, 'the first order must give enough stars for the first object, which the tutorial builds');
  if (number(thing.xpreward) < number(inspection.rows('levels')[0]?.needxp))
    inspection.report(where, 'the first object must lift the player to level 2');
}

/**
 * Checks that the furniture of a room gives the experience for exactly `LEVELS_PER_ROOM` levels. `index` is the position
 * of the room.
 */
function checkExperience(room: Room, index: number, inspection: Inspection): void {
  const first = index * LEVELS_PER_ROOM;
  const levels = inspection.rows('levels').slice(first, first + LEVELS_PER_ROOM);
  const needed = levels.reduce((sum, { needxp }) => sum + number(needxp), 0);
  const price = furnitureOf(room, inspection).reduce((sum, thing) => sum + number(thing.unlockMagicnum), 0);
  const [from, to] = [first + 1, first + LEVELS_PER_ROOM];
  if (needed !== price)
    inspection.report(
      `room ${room.id}`,
      `costs ${price} stars, but the levels ${from} to ${to} need ${needed} experience (needxp)`,
    );
}

function checkRoom(room: Room, inspection: Inspection): void {
  const { report, checkText, reward } = inspection;
  const where = `room ${room.id}`;
  const things = furnitureOf(room, inspection);
  checkText(where, room.areaName, 8);
  checkText(where, room.shareMsg, 20);
  const pieces = new Set(things.map(({ buildpi }) => buildpi)).size;
  if (pieces < 8 || pieces > 12) report(where, `has ${pieces} objects instead of 8 to 12`);
  const steps = list(room.unlockprogress);
  if (steps.length !== list(room.unlockreward).length)
    report(where, 'unlockprogress and unlockreward differ in length');
  steps.forEach((step, i) => {
    const count = Number(step);
    if (String(count) !== step || count < 1 || count > things.length || (i && count <= Number(steps[i - 1])))
      report(where, `has the invalid progress step "${step}"`);
  });
  for (const id of list(room.unlockreward)) reward(where, id);
  checkBuildLines(where, things, report);
  for (const thing of things) {
    const price = number(thing.unlockMagicnum);
    if (!(price > 0)) report(`object ${thing.id}`, 'costs nothing');
    if (number(thing.xpreward) !== price)
      report(`object ${thing.id}`, `gives ${thing.xpreward} experience for ${price} stars. Both must be equal`);
    if (price > MAX_PRICE)
      report(`object ${thing.id}`, `costs more stars than a player earns in two visits (${MAX_PRICE})`);
    checkText(`object ${thing.id}`, thing.buildName, 8);
  }
}

/**
 * Checks the lines of furniture. A line starts with a piece without a condition. Each other piece needs the one before.
 */
function checkBuildLines(where: string, things: readonly Furniture[], report: Inspection['report']): void {
  const reached = new Set<Furniture>();
  for (const root of things.filter(({ unlockType }) => !unlockType)) {
    const line: Furniture[] = [];
    for (let at: Furniture | undefined = root; at && !line.includes(at); ) {
      line.push(at);
      reached.add(at);
      const before: Furniture = at;
      at = things.find(({ unlockType }) => unlockType === before.id);
    }
    if (line.length > MAX_STEPS)
      report(where, `the line of ${root.id} has ${line.length} objects, at most ${MAX_STEPS} fit`);
  }
  for (const thing of things)
    if (!reached.has(thing)) report(`object ${thing.id}`, 'cannot be built, because no line of objects leads to it');
}
