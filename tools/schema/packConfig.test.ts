/*
 * Writes small tables into a temporary folder and packs them. One test loads the packed bytes into
 * the game's models and compares the values; the others expect errors that lead an author to the
 * wrong cell, row or file.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { GiftModel, GuideModel } from '#config/generated/models';
import { packConfig } from './packConfig';

let folder = '';
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'tables-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

const write = (name: string, ...lines: string[]) => writeFileSync(join(folder, name), `${lines.join('\n')}\n`);

test('loads the same values that the tables contain', async () => {
  // The empty cell for `locations` must become an empty list, and `next`, which has no column
  // here, must get its default.
  write('guides.tsv', 'id\tforce\tlocations\tnpclocation', '210001\ttrue\t\t0,-120');
  write('gifts.tsv', 'id\tactivity_type\tprice', '180012\t3\t0.5');
  await ClientConfigManager.loadBytes(async () => packConfig([folder]));
  expect(GuideModel.getModelById('210001')).toMatchObject({
    force: true,
    locations: [],
    npclocation: [0, -120],
    next: '',
  });
  expect(GiftModel.getModelById('180012')).toMatchObject({ activity_type: 3, price: 0.5 });
});

// Each case has a file name, its lines and a part of the expected message. In "50,", the comma
// leaves an empty last piece, which is not a number.
test.each([
  [
    'packs.tsv',
    ['id\tunlockprice', '30016\tfive'],
    'packs.tsv, line 2, row "30016", column "unlockprice": "five" is not a valid number',
  ],
  ['guides.tsv', ['id\tforce', '210001\tyes'], 'row "210001", column "force": "yes" is not a valid flag'],
  ['cardBoxs.tsv', ['id\tdropProb', '1\t50,'], 'column "dropProb": "50," is not a valid numbers'],
  ['packs.tsv', ['id\tprice', '30016\t5'], 'the game has no column "price"'],
  ['packs.tsv', ['id\tunlockprice', '\t5'], 'line 2: the row has no id'],
  ['pack.tsv', ['id'], 'the game has no table "pack"'],
])('names the place of an error in %s', (name, lines, message) => {
  write(name, ...lines);
  expect(() => packConfig([folder])).toThrow(message);
});
