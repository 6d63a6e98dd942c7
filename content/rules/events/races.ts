/*
 * Checks the planet stages, notebook tasks and packs of the balloon race. `checkStages` counts the
 * rewards in the bundles of each stage. `checkNotebook` splits by kind of task: ordinary tasks
 * must give meteor pieces, while both bundles of a wish are valued and compared with the price of
 * its pack.
 */
import { SkyTaskType } from '#config/skyTaskAt';
import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { is, list, number, type Row } from '../../loadTables';
import { appraise } from '../../worth';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/**
 * Numbers for the table "matchStages". `first` is the id of the first stage, `prize` the maximum number of rewards for
 * a place, and `gifts` the number of rewards on the way to the next planet.
 */
const RACE = { first: 1680001, stages: 16, places: 5, prize: 3, gifts: 2 };
/** Id of the goods that contain a wish without the reward that the player has got for free. */
const KEPT_WISH = '180096';
/** Packs of the balloon race. */
const PACK_IDS = [KEPT_WISH, '180097'];

export function checkRaces(inspection: Inspection): void {
  const { rows, report, has, checkText } = inspection;
  checkStages(inspection);
  // Each kind must occur at least once. Which rewards a kind needs is left to `checkNotebook`.
  for (const kind of [SkyTaskType.WISH, SkyTaskType.COUNT])
    if (!rows('skyTasks').some(({ taskType }) => is(taskType, kind))) report('skyTasks', `no task of kind ${kind}`);
  for (const row of rows('skyTasks')) checkNotebook(row, inspection);
  for (const id of PACK_IDS) if (!has('gifts', id)) report('gifts', `pack ${id} of the balloon race is missing`);
  checkText('texts', 'Space_Ten_Over', 22);
  checkText('texts', 'UI_internet_check', 16);
}

function checkStages({ rows, row, report }: Inspection): void {
  const stages = rows('matchStages');
  const count = (bundle: string) => goodsOf(row('propss', bundle)).length;
  if (!stages.length || stages.length > RACE.stages)
    report('matchStages', `must have 1 to ${RACE.stages} stages, one for each planet`);
  for (const [i, { id, target, rankGift, stageGift }] of stages.entries()) {
    const where = `stage ${id}`;
    // The id follows from the position: the third row has index 2 and needs 1680003. A row
    // inserted in the middle therefore shifts the ids of all rows after it.
    if (id !== String(RACE.first + i)) report(where, `must have the id ${RACE.first + i}, because ids have no gaps`);
    if (!(number(target) > 0)) report(where, 'needs a target above 0');
    if (list(rankGift).length !== RACE.places) report(where, `needs a reward for each of ${RACE.places} places`);
    for (const prize of list(rankGift))
      if (!count(prize) || count(prize) > RACE.prize)
        report(where, `${prize} must be a bundle with 1 to ${RACE.prize} rewards`);
    if (count(stageGift) !== RACE.gifts) report(where, `stageGift must have ${RACE.gifts} rewards`);
  }
}

function checkNotebook(task: Row<'skyTasks'>, { row, report, tables }: Inspection): void {
  const where = `task ${task.id} of the notebook`;
  if (!(number(list(task.condition)[0]) > 0)) report(where, 'needs a condition above 0');
  if (!is(task.taskType, SkyTaskType.WISH)) {
    // Only the first reward counts here, so more rewards of other types may follow it.
    const [first] = goodsOf(row('propss', task.rewardId));
    if (!is(first?.type, PropType.RESOURCE) || !is(first?.id, ResourceType.MeteorPiece))
      report(where, 'must give meteor pieces as its first reward');
    // Ordinary tasks end here, because the price rules below are only for wishes.
    return;
  }
  const { entry, listPrice } = appraise(tables);
  const price = number(row('gifts', KEPT_WISH)?.price);
  for (const bundle of [task.rewardId, task.rewardId2]) {
    const rewards = goodsOf(row('propss', bundle));
    // Without a card season, a wish contains no card.
    const worths = rewards.filter(({ type }) => !is(type, PropType.RANDOM_MATCH_CARD)).map(entry);
    // The most valuable reward is taken as the free one, which is the worst case for the buyer.
    // With worths of 30, 50 and 20, the sum is 100, and 50 remain for the price.
    const sold = worths.reduce((sum, worth) => sum + worth, 0) - Math.max(...worths);
    if (listPrice(sold) < price)
      report(where, `the rewards of ${bundle} that are not free are worth ${sold} energy, but cost ¥${price}`);
    // The key leaves out the amount, so the same reward twice with different amounts still counts
    // as a duplicate.
    const things = rewards.map(({ type, id }) => `${type}:${id}`);
    if (things.length < 2 || things.length > 3 || new Set(things).size < things.length)
      report(where, 'a wish needs two or three different rewards');
  }
}
