import type { PackName } from '#config/packNumber';
import { EnActivityType } from '#schema/pb';
import { is, number } from '../loadTables';
import { passes } from '../passes';
import { daysOf, pack, runOf, tables } from '../simulation/world';
import { rowOf, type StorePlayer } from './StorePlayer';

/**
 * Passes that the player plays. `points` is earned for each energy used, and `days` is the length of a season. `card`
 * is the id of the goods that open the paid tracks.
 */
const SEASONS = [
  { name: 'MainPassCard', points: 0.153 },
  { name: 'MainLineBpPassCard', points: 0.33 },
  { name: 'CardBattlepass', points: 0.052 },
].flatMap(({ name, points }) => {
  const pass = passes[name];
  const card = pass?.sells?.both ?? pass?.sells?.high ?? pass?.sells?.middle;
  if (!pass || !card) return [];
  const { show, level } = runOf(pass.event);
  const minLevel = pass.opensAt ? pack(pass.opensAt as PackName) : level;
  return [{ points, days: daysOf(show), level: minLevel, table: pass.levels, card }];
});
const CARD_SEASON = daysOf(runOf(EnActivityType.ACTIVITY_TYPE_MATCH_CARD).show);
/** Assumed place of the player in each ranking. */
const USUAL_PLACE = 3;
/** Card groups that a player completes, one on each of the last four days of a season. */
const seasonGroups = tables.seasonCardGroups
  .filter(({ matchId }) => matchId === tables.seasonCardGroups[0]?.matchId)
  .slice(0, 4);

/** Claims the rewards of passes, rankings and cards for one day. */
export function claimEventRewards(player: StorePlayer, day: number, energyAtStart: Map<string, number>): void {
  claimPassLevels(player, day, energyAtStart);
  claimRankingRewards(player, day);
  if (player.level < pack('cardLevel')) return;
  const season = seasonGroups[(day % CARD_SEASON) - (CARD_SEASON - seasonGroups.length)];
  if (season) player.take('cards', season.rewardProp);
  const house = day % 5 === 0 && tables.mainCardGroups.find(({ id }) => player.once(id));
  if (house) player.take('cards', house.rewardProp);
}

/**
 * Claims the rewards of the pass levels that the player has reached. `energyAtStart` maps the table of each pass to the
 * energy that the player had used before the current season.
 */
function claimPassLevels(player: StorePlayer, day: number, energyAtStart: Map<string, number>): void {
  const played = player.total('energy');
  for (const { table, points, level, days, card } of SEASONS) {
    if (day % days === 0) energyAtStart.set(table, played);
    if (player.level < level) continue;
    const season = Math.floor(day / days);
    const reached = (played - (energyAtStart.get(table) ?? 0)) * points;
    const steps = tables[table].filter(({ pointLoop, bpPoint }) => pointLoop !== '1' && number(bpPoint) <= reached);
    for (const step of steps.filter(({ id }) => player.once(`${id} ${season}`))) {
      player.take('passes', step.normalGift);
      if (!player.habits.packs) continue;
      if (player.once(`${card} ${season}`)) player.paid += number(rowOf('hotsells', card).price);
      for (const id of [step.xiaokelaoGift, step.kelaoGift]) if (id !== '0') player.take('paid passes', id);
    }
  }
}

function claimRankingRewards(player: StorePlayer, day: number): void {
  if (day % 7 === 0 && day && player.level >= pack('leagueLevel')) {
    const grade = Math.min(10, day / 7);
    const prize = tables.rankRewards.find((row) => is(row.grade, grade) && number(row.numberMax) >= USUAL_PLACE);
    if (prize) player.take('rankings', prize.reward);
  }
  if (day % 14 !== 13 || player.level < pack('eventLevel')) return;
  const prize = tables.activityRankRewards.filter(({ rankType }) => rankType === '6')[USUAL_PLACE - 1];
  if (prize) player.take('rankings', prize.propsId);
}
