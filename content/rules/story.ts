import { TaskType } from '#data/TaskType';
import { is, list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import type { Making } from './making';
import { checkAsking } from './orders';

/** Values of `themeType`: a board and a customer. */
const [CLOTH, PERSON] = ['1', '2'];
const GRIDS = 22;

const castOf = ({ rows }: Inspection): ReadonlySet<string> =>
  new Set(rows('boardThemes').flatMap(({ themeType, themePicture }) => (themeType === PERSON ? [themePicture] : [])));

export function checkThemes({ rows, bad, text }: Inspection): void {
  const cloths = rows('boardThemes').filter(({ themeType }) => themeType === CLOTH);
  for (const { id, themeName } of rows('boardThemes')) text(`theme ${id}`, themeName, 8);
  for (const { id, GridType } of cloths)
    if (!(number(GridType) >= 1 && number(GridType) <= GRIDS)) bad(`theme ${id}`, `GridType ${GridType}`);
  if (!cloths.some(({ themeOpen, receiveWay }) => number(themeOpen) > 0 && receiveWay === '0'))
    bad('boardThemes', 'no default board');
}

export function checkTalks(inspection: Inspection): void {
  const { rows, bad, text } = inspection;
  const cast = castOf(inspection);
  for (const { id, npctype, dialogueGroup, npcposition } of rows('talks')) {
    const where = `talk ${id}`;
    // The name is empty for a line without a speaker.
    const speakers = npctype.split(',');
    const lines = list(dialogueGroup);
    if (speakers.length !== lines.length || list(npcposition).length !== lines.length)
      bad(where, 'its three lists differ in length');
    for (const name of speakers) if (name && !cast.has(name)) bad(where, `${name} is not in the cast`);
    for (const line of lines) text(where, line, 40);
  }
}

const checkTalk = (where: string, id: string, { has, bad }: Inspection): void => {
  if (id && !has('talks', id)) bad(where, `no talk ${id}`);
};

export function checkCommissions(inspection: Inspection, making: Making): void {
  const { rows, row, bad, has } = inspection;
  const cast = castOf(inspection);
  for (const commission of rows('entrusts')) {
    const where = `commission ${commission.id}`;
    if (commission.npc && !cast.has(commission.npc)) bad(where, `${commission.npc} is not in the cast`);
    checkCommission(where, commission, inspection);
  }
  for (const order of rows('entrustTasks')) {
    const where = `commission order ${order.id}`;
    checkAsking(where, order, number(row('entrusts', order.linkEntrust)?.level), inspection, making);
    if (!is(order.taskType, TaskType.EntrustTask) || !has('entrusts', order.linkEntrust))
      bad(where, 'taskType 16 and a commission are needed');
    for (const id of list(order.unlockId)) if (id !== '0' && !has('entrustTasks', id)) bad(where, `no order ${id}`);
  }
}

function checkCommission(where: string, commission: Row<'entrusts'>, inspection: Inspection): void {
  const { rows, bad, has, text, items } = inspection;
  text(where, commission.title, 8);
  text(where, commission.details, 40);
  text(where, commission.giftDescribe, 40);
  checkTalk(where, commission.startTalk, inspection);
  checkTalk(where, commission.endTalk, inspection);
  for (const bundle of [commission.gift, commission.recycleReward])
    if (bundle && !has('propss', bundle)) bad(where, `no bundle ${bundle}`);
  if (commission.unlockId && !has('entrusts', commission.unlockId)) bad(where, `no commission ${commission.unlockId}`);
  const orders = rows('entrustTasks').filter(({ linkEntrust }) => linkEntrust === commission.id);
  if (!orders.length) bad(where, 'has no orders and would end at once');
  const asked = orders.flatMap(({ taskItems }) => list(taskItems));
  for (const line of list(commission.recycleLine)) {
    if (!has('mergelines', line)) bad(where, `takes back line ${line}, which has no row`);
    if (!commission.recycleReward) bad(where, `takes back line ${line} for nothing`);
    const own = asked.find((id) => has('mergeItems', id) && items.get(id)?.ownchain === line);
    if (own) bad(where, `takes back line ${line}, of which its own orders ask for ${own}`);
  }
}

/** Checks the rooms of events, and the rewards for their progress. */
export function checkEventRooms(inspection: Inspection): void {
  const { rows, bad, has, text, reward } = inspection;
  for (const room of rows('vipareas')) {
    const where = `event room ${room.id}`;
    const things = rows('vipscenes').filter(({ belongArea }) => belongArea === room.id);
    text(where, room.areaName, 8);
    text(where, room.shareMsg, 20);
    checkTalk(where, room.starttalk, inspection);
    if (!has('lockAreas', room.exunlockArea) || !has('chapters', room.linkchapter) || !things.length)
      bad(where, 'room before, chapter or objects are missing');
    for (const column of ['unlockreward', 'unlockreward2'] as const) {
      const rewards = list(room[column]);
      if (rewards.length !== list(room.unlockprogress).length)
        bad(where, `${column} and unlockprogress differ in length`);
      for (const id of rewards) {
        reward(where, id);
        if (!has('propss', id)) bad(where, `the bar above the room has a picture for bundles alone, not for ${id}`);
      }
    }
    for (const thing of things) checkEventThing(thing, inspection);
  }
}

function checkEventThing(thing: Row<'vipscenes'>, inspection: Inspection): void {
  const { bad, has, text } = inspection;
  const where = `object ${thing.id}`;
  text(where, thing.buildName, 8);
  checkTalk(where, thing.buildtalk, inspection);
  if (thing.unlockType && !has('vipscenes', thing.unlockType)) bad(where, `waits for ${thing.unlockType}`);
  if (number(thing.unlockMagicnum) < number(thing.unlockspecialnum)) bad(where, 'is a bargain after its event');
}
