/*
 * Checks version matching against the `engines` range that package.json really declares.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { isVersionIn } from './setup.mjs';

const { engines } = JSON.parse(readFileSync('package.json', 'utf8')) as { engines: { node: string } };

// 21.7.3 is refused although 20.19.0 passes, because "^" accepts only its own major version.
test.each([
  ['20.18.3', false],
  ['20.19.0', true],
  ['21.7.3', false],
  ['22.11.0', false],
  ['22.12.0', true],
  ['24.0.1', true],
])('accepts Node %s: %s', (version, isAccepted) => {
  expect(isVersionIn(engines.node, version)).toBe(isAccepted);
});
