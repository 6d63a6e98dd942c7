/*
 * Checks the hand-written `md5` against `createHash` from Node.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import { md5 } from './md5';

test('computes the same checksum as Node for all lengths, and for characters outside ASCII', () => {
  // Lengths 0 to 129 cross the padding limits: 55 bytes fit one block, 56 need two, 120 need
  // three.
  const texts = ['', ...Array.from({ length: 130 }, (_, length) => 'a%7'.repeat(50).slice(0, length)), '野餐小铺 é 🧺'];
  for (const text of texts) expect(md5(text), text).toBe(createHash('md5').update(text, 'utf8').digest('hex'));
});
