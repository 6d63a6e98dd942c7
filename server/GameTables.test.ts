/*
 * Checks `GameTables` against the default table files, with one instance whose override config is
 * swapped between the assertions.
 */
import { expect, test } from 'vitest';
import { make } from '#schema/codec';
import { NsGameConfigSchema } from '#schema/pb';
import { GameTables } from './GameTables';

test('reads rows like the game, and prefers tables that were replaced at run time', () => {
  let changed = make(NsGameConfigSchema);
  const tables = new GameTables(undefined, () => changed);
  expect(tables.row('entrustTasks', '22700010')?.taskItems).toEqual(['10006', '10015']);
  const price = tables.row('gifts', '180018')?.price;
  expect(price).toBe(6);

  changed = make(NsGameConfigSchema, { gifts: [{ id: '180018', price: 12, props: '1205218' }] });
  expect(tables.row('gifts', '180018')?.price).toBe(12);
  // An override replaces the whole table and is not merged by id, while `packs`, empty in the
  // override, still comes from the files.
  expect(tables.rows('gifts')).toHaveLength(1);
  expect(tables.rows('packs').length).toBeGreaterThan(10);

  // Empty lists count as no override, so the price goes from 12 back to 6.
  changed = make(NsGameConfigSchema);
  expect(tables.row('gifts', '180018')?.price).toBe(price);
});
