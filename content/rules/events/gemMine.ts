import gemMaps from '../../files/remote/-activity/-gamestone/main/levels.mjs';
import { list } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Number of places for gems in the crown. */
const CROWN = 7;

export function checkGemMine({ rows, bad, has, text }: Inspection): void {
  for (const key of ['UI_tishi_lowlevel', 'tips_no_pickaxe']) text('texts', key, 16);
  const maps = new Set(rows('gameStones').map(({ level }) => level));
  for (const { id, level, reward } of rows('gameStones')) {
    if (!gemMaps[`level${level}`]) bad(`gem map ${id}`, `nobody has drawn map ${level}`);
    if (!has('propss', reward)) bad(`gem map ${id}`, `no bundle ${reward}`);
  }
  for (const { id, levels } of rows('gameStoneLevels')) {
    if (!levels) bad(`gem level ${id}`, 'lists no map');
    for (const map of list(levels)) if (!maps.has(map)) bad(`gem level ${id}`, `map ${map} has no row`);
  }
  for (const [name, { ground, stones }] of Object.entries(gemMaps)) {
    const covered = stones.flatMap(({ occupy }) => occupy);
    if (!Number.isInteger(Math.sqrt(ground.data.length))) bad(name, 'is not square');
    if (covered.some((block) => ground.data[block] !== 1)) bad(name, 'a gem lies where there is no ice');
    if (new Set(covered).size !== covered.length) bad(name, 'two gems share a block');
    if (!stones.length || stones.length > CROWN) bad(name, `has ${stones.length} gems for ${CROWN} places`);
  }
}
