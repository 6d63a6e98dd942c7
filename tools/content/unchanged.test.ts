import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { isUnchanged, remember, signCode, signSources } from './unchanged.mjs';

let root = '';
const write = async (file: string, text: string) => {
  await mkdir(dirname(join(root, file)), { recursive: true });
  await writeFile(join(root, file), text);
};
const rests = () => isUnchanged(signSources(root), root);

beforeEach(async () => {
  root = await mkdtemp(join(tmpdir(), 'unchanged-'));
  await write('content/tables/packs.tsv', 'id\tunlockprice');
  await write('dist/content/assets/list.txt', 'common');
});
afterEach(() => rm(root, { recursive: true }));

test.each<[string, () => Promise<void>]>([
  ['a table has changed', () => write('content/tables/packs.tsv', 'id\tprice')],
  ['the code shows new letters', () => write('src/net/connectionTips.ts', '连接')],
  ['a built file is missing', () => rm(join(root, 'dist/content/assets/list.txt'))],
])('builds the content again if %s', async (_what, change) => {
  expect(rests()).toBe(false);
  remember(signSources(root), root);
  expect(rests()).toBe(true);
  await change();
  expect(rests()).toBe(false);
});

test('does not build the content again if only a guide has changed', async () => {
  remember(signSources(root), root);
  await write('content/prefabs/prefabs.md', '# Prefabs');
  expect(rests()).toBe(true);
});

test('builds the content again if it has changed during the last build', async () => {
  const sources = signSources(root);
  await write('content/tables/packs.tsv', 'id\tprice');
  remember(sources, root);
  expect(rests()).toBe(false);
});

test.each([
  ['src/board/Item.ts', true],
  ['schema/save.proto', true],
  ['src/framework/generated/AudioPath.ts', true],
  ['src/framework/generated/AtlasFrames.ts', false],
  ['src/board/Item.test.ts', false],
  ['content/tables/packs.tsv', false],
])('a change of %s makes other code of the game: %s', async (file, expected) => {
  const before = signCode(root);
  await write(file, 'new');
  expect(signCode(root) !== before).toBe(expected);
});
