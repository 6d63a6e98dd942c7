import { SkyTaskType } from '#config/skyTaskAt';
import { PropType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { is, list, number, type Row } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/**
 * Id of the first stage, number of stages with a planet, places in a race, maximum number of items in a reward, and
 * number of items on the way.
 */
const RACE = { first: 1680001, stages: 16, places: 5, prize: 3, gifts: 2 };
/** Packs of the balloon race. */
const PACKS = ['180096', '180097'];

export function checkRaces(inspection: Inspection): void {
  const { rows, bad, has, text } = inspection;
  checkStages(inspection);
  for (const kind of [SkyTaskType.WISH, SkyTaskType.COUNT])
    if (!rows('skyTasks').some(({ taskType }) => is(taskType, kind))) bad('skyTasks', `no task of kind ${kind}`);
  for (const row of rows('skyTasks')) checkNotebook(row, inspection);
  for (const id of PACKS) if (!has('gifts', id)) bad('gifts', `the balloon race sells ${id}`);
  text('texts', 'Space_Ten_Over', 22);
  text('texts', 'UI_internet_check', 16);
}

function checkStages({ rows, row, bad }: Inspection): void {
  const stages = rows('matchStages');
  const count = (bundle: string) => goodsOf(row('propss', bundle)).length;
  if (!stages.length || stages.length > RACE.stages) bad('matchStages', `1 to ${RACE.stages} stages have a planet`);
  for (const [i, { id, target, rankGift, stageGift }] of stages.entries()) {
    const where = `stage ${id}`;
    if (id !== String(RACE.first + i)) bad(where, `comes after ${RACE.first + i - 1}: the ids follow each other`);
    if (!(number(target) > 0)) bad(where, 'would be over at once');
    if (list(rankGift).length !== RACE.places) bad(where, `${RACE.places} places have a prize each`);
    for (const prize of list(rankGift))
      if (!count(prize) || count(prize) > RACE.prize) bad(where, `${prize} is no bundle of 1 to ${RACE.prize}`);
    if (count(stageGift) !== RACE.gifts) bad(where, `its ship picks up ${RACE.gifts} things`);
  }
}

function checkNotebook(task: Row<'skyTasks'>, { row, bad }: Inspection): void {
  const where = `task ${task.id} of the notebook`;
  if (!(number(list(task.condition)[0]) > 0)) bad(where, 'is done before it begins');
  if (!is(task.taskType, SkyTaskType.WISH)) {
    const [first] = goodsOf(row('propss', task.rewardId));
    if (!is(first?.type, PropType.RESOURCE) || !is(first?.id, ResourceType.MeteorPiece))
      bad(where, 'pays meteor pieces first');
    return;
  }
  for (const bundle of [task.rewardId, task.rewardId2]) {
    const things = goodsOf(row('propss', bundle)).map(({ type, id }) => `${type}:${id}`);
    if (things.length < 2 || things.length > 3 || new Set(things).size < things.length)
      bad(where, 'a wish holds two or three things, each of its own kind');
  }
}
