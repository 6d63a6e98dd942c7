/*
 * Checks `replaceFolder` with real folders: a failing build must leave the old folder untouched,
 * and a successful one must replace it completely.
 */
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { replaceFolder } from './replaceFolder';

let root = '';
beforeEach(() => {
  root = mkdtempSync(join(tmpdir(), 'kiosk-replace-'));
  mkdirSync(join(root, 'game'));
  writeFileSync(join(root, 'game/old.js'), '');
});
afterEach(() => rmSync(root, { recursive: true }));

test('keeps the whole old folder until the new one is complete', async () => {
  const build = async (folder: string) => {
    writeFileSync(join(folder, 'new.js'), '');
    // Runs while the draft is being filled, so it proves that the old files are still in place
    // then.
    expect(readdirSync(join(root, 'game'))).toEqual(['old.js']);
  };
  const failing = replaceFolder(join(root, 'game'), async (folder) => {
    await build(folder);
    throw new Error('This browser is too old.');
  });
  await expect(failing).rejects.toThrow('too old');
  // The listing of `root` would also show the hidden draft, lock and replaced folders, so nothing
  // may be left over.
  expect([readdirSync(join(root, 'game')), readdirSync(root)]).toEqual([['old.js'], ['game']]);
  await replaceFolder(join(root, 'game'), build);
  expect([readdirSync(join(root, 'game')), readdirSync(root)]).toEqual([['new.js'], ['game']]);
});
