import { list, number, type Row } from '../loadTables';
import type { Inspection } from './Inspection';
import type { Making } from './making';
import { checkNeededItems } from './orders';

/** `groupLevel` of the card groups that belong to a commission instead of a room. */
const OF_COMMISSION = '12';
/** Ids of the items that are card boxes for the season album. */
const SEASON_BOXES = ['10248', '10290'];
const MAX_STARS = 5;

export function checkCards(inspection: Inspection): void {
  const { rows, report, has, checkText } = inspection;
  const cards = [...rows('maincards'), ...rows('seasoncards')];
  const groups = new Set([...rows('mainCardGroups'), ...rows('seasonCardGroups')].map(({ id }) => id));
  if (new Set(cards.map(({ id }) => id)).size !== cards.length) report('cards', 'an id is used in both tables');
  if (groups.size !== rows('mainCardGroups').length + rows('seasonCardGroups').length)
    report('card groups', 'an id is used in both tables');
  for (const { id, name, groupId, level, showId, boxId } of cards) {
    const where = `card ${id}`;
    checkText(where, name, 6);
    if (!groups.has(groupId)) report(where, `no group ${groupId}`);
    if (!/^[1-5]$/.test(level) || !/^\d+-\d+$/.test(showId)) report(where, 'has an invalid level or showId');
    if (boxId && !has('cardBoxs', boxId)) report(where, `no card box ${boxId}`);
  }
  for (const { id, dropProb } of rows('cardBoxs'))
    if (list(dropProb).length !== MAX_STARS)
      report(`card box ${id}`, 'dropProb needs five weights, for cards with one to five stars');
  for (const table of ['mainCardGroups', 'seasonCardGroups'] as const) {
    let last = 0;
    for (const group of rows(table)) {
      const own = cards.filter(({ groupId }) => groupId === group.id).map(({ id }) => Number(id));
      checkGroup(group, own.length, inspection);
      // Card ids must rise from group to group, because the server sorts the groups by these ids.
      if (Math.min(...own) < last)
        report(`card group ${group.id}`, 'its cards must have higher ids than those of earlier groups');
      last = Math.max(...own);
    }
  }
  for (const id of new Set(rows('seasonCardGroups').map(({ matchId }) => matchId))) {
    checkText(`season ${id}`, `season_name_${id}`, 6);
    for (const box of SEASON_BOXES)
      if (!rows('cardBoxs').some(({ seasonId, itemId }) => seasonId === id && itemId === box))
        report(`season ${id}`, `no card box for item ${box}`);
  }
}

/** A card group. Groups of a season have no `groupLevel` and no `unlockId`. */
type Group = Row<'seasonCardGroups'> & Partial<Pick<Row<'mainCardGroups'>, 'groupLevel' | 'unlockId'>>;

function checkGroup(group: Group, count: number, { row, report, has, checkText }: Inspection): void {
  const where = `card group ${group.id}`;
  checkText(where, group.name, 6);
  if (count !== number(group.cardCount)) report(where, `cardCount ${group.cardCount}, but ${count} cards`);
  if (!has('propss', group.rewardProp)) report(where, `no bundle ${group.rewardProp}`);
  if (group.groupLevel === OF_COMMISSION) {
    if (!has('entrusts', group.unlockId)) report(where, `no commission ${group.unlockId}`);
    return;
  }
  const chapter = row('chapters', group.matchId);
  if (chapter && group.unlockId && !list(chapter.belongArea).includes(group.unlockId))
    report(where, `room ${group.unlockId} is not in its chapter`);
}

export function checkCardOrders(inspection: Inspection, making: Making): void {
  const { rows, report } = inspection;
  for (const table of ['mainCardBoxTasks', 'limitCardBoxTasks'] as const)
    for (const row of rows(table))
      checkNeededItems(`card order ${row.id}`, row, number(row.Levelunlockid), inspection, making);
  for (const table of ['mainCardBoxTasks', 'chiefCardBoxTasks'] as const)
    for (const { id, taskgroup } of rows(table))
      if (rows(table).filter((row) => row.taskgroup === taskgroup).length < 2)
        report(`card order ${id}`, 'is the only order of its group, so no order can follow it');
}

export function checkCardPass({ rows, report, has }: Inspection): void {
  const levels = rows('cardBattlePasss');
  levels.forEach(({ id, bpPoint, normalGift, kelaoGift }, i) => {
    const before = levels[i - 1];
    if (before ? number(bpPoint) <= number(before.bpPoint) : number(bpPoint) !== 0)
      report(`card pass ${id}`, 'bpPoint must rise from 0');
    for (const gift of [normalGift, kelaoGift])
      if (!has('propss', gift)) report(`card pass ${id}`, `no bundle ${gift}`);
  });
}
