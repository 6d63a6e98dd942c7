// Prints the cost of each map of the gem mine event. Simulated players hit random blocks until they see a gem, then
// free it.
//   npx tsx content/simulateMine.ts
import { randomElement } from '#framework/utils/lists';
import gemMaps from './files/remote/-activity/-gamestone/main/levels.mjs';
import { list } from './loadTables';
import { mean, pack, tables } from './simulation/world';
import { appraise } from './worth';

const SIMULATIONS = 4000;

/** Returns the number of pickaxes needed to free all gems of a map. */
function pickaxesFor({ ground, stones }: (typeof gemMaps)[string]): number {
  const standing = new Set(ground.data.flatMap((cell, index) => (cell === 1 ? [index] : [])));
  const before = standing.size;
  const isFree = ({ occupy }: (typeof stones)[number]) => occupy.every((block) => !standing.has(block));
  while (!stones.every(isFree)) {
    const seen = stones.find((gem) => !isFree(gem) && gem.occupy.some((block) => !standing.has(block)));
    const choice = seen ? seen.occupy.filter((block) => standing.has(block)) : [...standing];
    standing.delete(randomElement(choice) ?? 0);
  }
  return before - standing.size;
}

const worth = appraise(tables);
const levels = tables.gameStoneLevels.map(({ levels: maps }) => {
  const costs = list(maps).map((map) => {
    const drawn = gemMaps[`level${map}`];
    if (!drawn) throw new Error(`levels.mjs has no map ${map}.`);
    return mean(Array.from({ length: SIMULATIONS }, () => pickaxesFor(drawn)));
  });
  const row = tables.gameStones.find(({ level }) => level === list(maps)[0]);
  return { costs, paid: worth.bundle(row?.reward) };
});
for (const [i, { costs, paid }] of levels.entries())
  console.log(`level ${i + 1}: ${costs.map((cost) => cost.toFixed(1)).join(', ')} pickaxes, pays ${paid} energy`);
const pickaxes = levels.reduce((sum, { costs }) => sum + mean(costs), 0);
const back = levels.reduce((sum, { paid }) => sum + paid, 0);
const energy = pickaxes * pack('pickaxeEnergy');
console.log(`${pickaxes.toFixed(0)} pickaxes, ${energy.toFixed(0)} energy; back come ${back.toFixed(0)}`);
