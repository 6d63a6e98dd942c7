#!/usr/bin/env node
// What the maps of the gem mine cost a player who strikes at random until he sees a gem, and then frees it.
import gemMaps from './files/remote/-activity/-gamestone/main/levels.mjs';
import { list, readTables } from './loadTables.ts';
import { appraise } from './worth.ts';

const ROUNDS = 4000;
const ENERGY = 10;

function strikes({ ground, stones }) {
  const standing = new Set(ground.data.flatMap((cell, index) => (cell === 1 ? [index] : [])));
  const before = standing.size;
  const isFree = ({ occupy }) => occupy.every((block) => !standing.has(block));
  while (!stones.every(isFree)) {
    const seen = stones.find((gem) => !isFree(gem) && gem.occupy.some((block) => !standing.has(block)));
    const choice = seen ? seen.occupy.filter((block) => standing.has(block)) : [...standing];
    standing.delete(choice[Math.floor(Math.random() * choice.length)]);
  }
  return before - standing.size;
}

const tables = readTables();
const worth = appraise(tables);
const [total, paid] = [[], []];
for (const [i, { levels }] of tables.gameStoneLevels.entries()) {
  const costs = list(levels).map((map) => {
    const all = Array.from({ length: ROUNDS }, () => strikes(gemMaps[`level${map}`]));
    return all.reduce((sum, each) => sum + each, 0) / ROUNDS;
  });
  const mean = costs.reduce((sum, each) => sum + each, 0) / costs.length;
  const { reward } = tables.gameStones.find(({ level }) => level === list(levels)[0]);
  total.push(mean);
  paid.push(worth.bundle(reward));
  console.log(
    `level ${i + 1}: ${costs.map((cost) => cost.toFixed(1)).join(', ')} pickaxes, pays ${paid.at(-1)} energy`,
  );
}
const sum = (numbers) => numbers.reduce((all, each) => all + each, 0);
console.log(
  `${sum(total).toFixed(0)} pickaxes, ${(sum(total) * ENERGY).toFixed(0)} energy; back come ${sum(paid).toFixed(0)}`,
);
