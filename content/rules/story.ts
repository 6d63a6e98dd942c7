import { TaskType } from '#data/enums/TaskType';
import { is, list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import type { Making } from './making';
import { checkEarlier, checkNeededItems, checkRemovedProducers } from './orders';

/** Values of `themeType`: a board and a customer. */
const [BOARD_THEME, CUSTOMER_THEME] = ['1', '2'];
const MAX_GRID_TYPE = 22;

const customersOf = ({ rows }: Inspection): ReadonlySet<string> =>
  new Set(
    rows('boardThemes').flatMap(({ themeType, themePicture }) => (themeType === CUSTOMER_THEME ? [themePicture] : [])),
  );

export function checkThemes({ rows, report, checkText }: Inspection): void {
  const cloths = rows('boardThemes').filter(({ themeType }) => themeType === BOARD_THEME);
  for (const { id, themeName } of rows('boardThemes')) checkText(`theme ${id}`, themeName, 8);
  for (const { id, GridType } of cloths)
    if (!(number(GridType) >= 1 && number(GridType) <= MAX_GRID_TYPE)) report(`theme ${id}`, `GridType ${GridType}`);
  if (!cloths.some(({ themeOpen, receiveWay }) => number(themeOpen) > 0 && receiveWay === '0'))
    report('boardThemes', 'needs a default board');
}

export function checkTalks(inspection: Inspection): void {
  const { rows, report, checkText } = inspection;
  const cast = customersOf(inspection);
  for (const { id, npctype, dialogueGroup, npcposition } of rows('talks')) {
    const where = `talk ${id}`;
    // Uses `split`, because `list` would return nothing for a talk whose only line has no speaker.
    const speakers = npctype.split(',');
    const lines = list(dialogueGroup);
    if (speakers.length !== lines.length || list(npcposition).length !== lines.length)
      report(where, 'its three lists differ in length');
    for (const name of speakers) if (name && !cast.has(name)) report(where, `${name} is no customer of boardThemes`);
    for (const line of lines) checkText(where, line, 40);
  }
}

const checkTalk = (where: string, id: string, { has, report }: Inspection): void => {
  if (id && !has('talks', id)) report(where, `no talk ${id}`);
};

export function checkCommissions(inspection: Inspection, making: Making): void {
  const { rows, row, report, has } = inspection;
  const cast = customersOf(inspection);
  for (const commission of rows('entrusts')) {
    const where = `commission ${commission.id}`;
    if (commission.npc && !cast.has(commission.npc)) report(where, `${commission.npc} is no customer of boardThemes`);
    checkCommission(where, commission, inspection);
  }
  for (const order of rows('entrustTasks')) {
    const where = `commission order ${order.id}`;
    checkNeededItems(where, order, number(row('entrusts', order.linkEntrust)?.level), inspection, making);
    if (!is(order.taskType, TaskType.EntrustTask) || !has('entrusts', order.linkEntrust))
      report(where, 'needs taskType 16 and an existing commission');
    for (const id of list(order.unlockId)) if (id !== '0' && !has('entrustTasks', id)) report(where, `no order ${id}`);
    checkEarlier(where, 'entrustTasks', order.id, inspection);
  }
}

function checkCommission(where: string, commission: Row<'entrusts'>, inspection: Inspection): void {
  const { rows, report, has, checkText, items } = inspection;
  checkText(where, commission.title, 8);
  checkText(where, commission.details, 40);
  checkText(where, commission.giftDescribe, 40);
  checkTalk(where, commission.startTalk, inspection);
  checkTalk(where, commission.endTalk, inspection);
  for (const bundle of [commission.gift, commission.recycleReward])
    if (bundle && !has('propss', bundle)) report(where, `no bundle ${bundle}`);
  if (commission.unlockId && !has('entrusts', commission.unlockId))
    report(where, `no commission ${commission.unlockId}`);
  checkEarlier(where, 'entrusts', commission.id, inspection);
  const orders = rows('entrustTasks').filter(({ linkEntrust }) => linkEntrust === commission.id);
  if (!orders.length) report(where, 'has no orders, so it would end immediately');
  checkRemovedProducers(where, list(commission.recycleLine), inspection);
  const asked = orders.flatMap(({ taskItems }) => list(taskItems));
  for (const line of list(commission.recycleLine)) {
    if (!has('mergelines', line)) report(where, `removes line ${line}, which has no row`);
    if (!commission.recycleReward) report(where, `removes line ${line} without a reward`);
    const own = asked.find((id) => has('mergeItems', id) && items.get(id)?.ownchain === line);
    if (own) report(where, `removes line ${line}, but its own orders need ${own}`);
  }
}

/** Checks the rooms of events, and the rewards for their progress. */
export function checkEventRooms(inspection: Inspection): void {
  const { rows, report, has, checkText, reward } = inspection;
  for (const room of rows('vipareas')) {
    const where = `event room ${room.id}`;
    const things = rows('vipscenes').filter(({ belongArea }) => belongArea === room.id);
    checkText(where, room.areaName, 8);
    checkText(where, room.shareMsg, 20);
    checkTalk(where, room.starttalk, inspection);
    if (!has('lockAreas', room.exunlockArea) || !has('chapters', room.linkchapter) || !things.length)
      report(where, 'needs an earlier room, a chapter and objects');
    for (const column of ['unlockreward', 'unlockreward2'] as const) {
      const rewards = list(room[column]);
      if (rewards.length !== list(room.unlockprogress).length)
        report(where, `${column} and unlockprogress differ in length`);
      for (const id of rewards) {
        reward(where, id);
        if (!has('propss', id))
          report(where, `${id} must be a bundle, because the progress bar only has pictures for bundles`);
      }
    }
    for (const thing of things) checkEventThing(thing, inspection);
  }
}

function checkEventThing(thing: Row<'vipscenes'>, inspection: Inspection): void {
  const { report, has, checkText } = inspection;
  const where = `object ${thing.id}`;
  checkText(where, thing.buildName, 8);
  checkTalk(where, thing.buildtalk, inspection);
  if (thing.unlockType && !has('vipscenes', thing.unlockType))
    report(where, `needs object ${thing.unlockType}, which does not exist`);
  if (number(thing.unlockMagicnum) < number(thing.unlockspecialnum))
    report(where, 'must not be cheaper after its event (unlockMagicnum)');
}
