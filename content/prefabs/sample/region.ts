// The panel in which the player selects a region for the league.
import { find } from '../kit/find';
import { leaguePage } from '../kit/league';

const page = leaguePage('region', { grade: 5, time: '2天 4时', goal: '再得 32 颗星，就能晋级' });
for (const [name, shows] of [
  ['selectRegionPanel', true],
  ['scroll_view', false],
  ['rank_item_myself_down', false],
] as const)
  Object.assign(find(page, name).data, { inactive: shows ? undefined : true });

export default page;
