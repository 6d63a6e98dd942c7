/*
 * Loads the features, which registers their classes, then looks up each listed name, so that a
 * failure shows exactly the names without a class.
 */
import { expect, test } from 'vitest';
import { classByName } from '#framework/classes/registry';
import * as rosters from '#framework/classes/rosters';
import '#hosts/mini/UpdateManager';
import './everything';
import { features } from './generated/features';

test('each manager and controller in the lists has a class when all features are loaded', async () => {
  await Promise.all(features.map(({ load }) => load()));
  const listed = Object.values(rosters).flat();
  expect(listed.filter((name) => !classByName(name))).toEqual([]);
});
