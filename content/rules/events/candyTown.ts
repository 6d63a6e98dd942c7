/*
 * Checks the tables of the candy town and sends each problem to `report`. `checkCandyTown` looks
 * at the tables as a whole: the texts, a usable row for each pair of match and building, and the
 * prizes by place. It then passes each cost row to `checkBuilding`, which compares the prices with
 * the candy jar and looks into the reward bundles.
 */
import { EnActivityType } from '#schema/generated/enums_pb';
import { is, number, type Row } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';

/** Number of buildings, places in a match, and candies at the start. */
const TOWN = { buildings: 7, places: 4, first: 40 };
const TEXT_KEYS = [
  'UI_internet_check',
  'no_enough_candy',
  'no_arrive_target',
  'has_occupied',
  'has_received_freeitem',
  'has_received_expensiveitem',
];

export function checkCandyTown(inspection: Inspection): void {
  const { rows, report, checkText } = inspection;
  for (const key of TEXT_KEYS) checkText('texts', key, 16);
  const costs = rows('candyAdventureCosts');
  // The matches are the distinct `matchTimes` values of the table itself, so a new match is
  // covered as soon as it has one row.
  const matches = new Set(costs.map(({ matchTimes }) => matchTimes));
  for (let building = 1; building <= TOWN.buildings; building++) {
    checkText('texts', `candy_house_${building}`, 8);
    for (const match of matches)
      if (!costs.some((row) => row.matchTimes === match && is(row.roomId, building) && number(row.weight) > 0))
        report(`town ${match}`, `building ${building} has no row`);
  }
  for (const row of costs) checkBuilding(row, inspection);
  const prizes = rows('activityRankRewards').filter(({ activityType }) =>
    is(activityType, EnActivityType.ACTIVITY_TYPE_CANDY),
  );
  // `i` starts at 0 and ranks at 1, so the rows must have `highestRank` 1, 2, 3 and 4 in table
  // order.
  if (prizes.length !== TOWN.places || prizes.some(({ highestRank }, i) => !is(highestRank, i + 1)))
    report('activityRankRewards', `the candy town needs rewards for ${TOWN.places} places, in order`);
}

function checkBuilding(building: Row<'candyAdventureCosts'>, { row, report, pack }: Inspection): void {
  const where = `building ${building.id}`;
  const [arrive, occupy, jar] = [number(building.arriveCost), number(building.occupyCost), pack('candyJar')];
  // Each price must fit into the jar on its own, not their sum: with a jar of 100, prices of 60
  // and 90 pass, but 60 and 101 are reported.
  if (!(arrive > 0) || Math.max(arrive, occupy) > jar) report(where, `must cost 1 to ${jar} candies`);
  if (building.matchTimes === '1' && building.roomId === '1' && arrive > TOWN.first)
    report(where, `costs more than the ${TOWN.first} candies that players have at the start`);
  // The last building has no rewards of its own.
  if (number(building.roomId) >= TOWN.buildings) return;
  for (const gift of [building.bigReward, building.freeReward])
    if (goodsOf(row('propss', gift)).length !== 1)
      report(where, `bundle ${gift} must have exactly one reward, because the window shows no more`);
  if (!(occupy > 0)) report(where, 'must have a price (occupyCost) for its large reward');
}
