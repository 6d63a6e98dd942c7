/*
 * Checks the gem maps in both directions: from the tables to the map file, and then the geometry
 * of each map in that file. The second part also covers maps that no table row uses.
 */
import gemMaps from '../../files/remote/-activity/-gamestone/main/levels.mjs';
import { list } from '../../loadTables';
import type { Inspection } from '../Inspection';

/** Maximum number of gems on a map, because the crown has no space for more. */
const MAX_GEMS = 7;

export function checkGemMine({ rows, report, has, checkText }: Inspection): void {
  for (const key of ['UI_tishi_lowlevel', 'tips_no_pickaxe']) checkText('texts', key, 16);
  const maps = new Set(rows('gameStones').map(({ level }) => level));
  for (const { id, level, reward } of rows('gameStones')) {
    if (!gemMaps[`level${level}`]) report(`gem map ${id}`, `map ${level} does not exist in levels.mjs`);
    if (!has('propss', reward)) report(`gem map ${id}`, `no bundle ${reward}`);
  }
  for (const { id, levels } of rows('gameStoneLevels')) {
    if (!levels) report(`gem level ${id}`, 'lists no map');
    for (const map of list(levels)) if (!maps.has(map)) report(`gem level ${id}`, `map ${map} has no row`);
  }
  for (const [name, { ground, stones }] of Object.entries(gemMaps)) {
    const covered = stones.flatMap(({ occupy }) => occupy);
    // A map has no stored width here, so only the number of cells is tested: 36 cells give 6 and
    // pass, 40 cells are reported.
    if (!Number.isInteger(Math.sqrt(ground.data.length))) report(name, 'is not square');
    // `block` is an index into `ground.data`. An index outside the map gives undefined, which is
    // reported as well.
    if (covered.some((block) => ground.data[block] !== 1)) report(name, 'a gem covers a cell without ice');
    // A set drops duplicates: gems on [3, 4] and [4, 5] cover four entries but only three
    // different cells.
    if (new Set(covered).size !== covered.length) report(name, 'two gems cover the same block');
    if (!stones.length || stones.length > MAX_GEMS) report(name, `has ${stones.length} gems for ${MAX_GEMS} places`);
  }
}
