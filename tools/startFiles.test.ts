/*
 * Compares the files that the page and `firstContent` name with those on disk in dist/content, so
 * the result depends on the content build there.
 */
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import { webpOf } from '#engine/assets/formats';
import { withPictures } from './loadingPictures';
import { firstContent } from './startFiles';

const root = fileURLToPath(new URL('../', import.meta.url));
const isLost = (path: string): boolean => !existsSync(`${root}dist/content/${path}`);

test('shows only pictures in the page that the content has', () => {
  const html = withPictures(readFileSync(`${root}index.html`, 'utf8'));
  // Takes the whole value of `src` or `srcset` as one path, so a `srcset` with several candidates
  // would not be found on disk.
  const pictures = [...html.matchAll(/<(?:img|source)[^>]* src(?:set)?="([^"]+)"/g)].map(([, path = '']) => path);
  expect(pictures).toHaveLength(5);
  expect(pictures.filter(isLost)).toEqual([]);
});

test.each([true, false])('requests only files in advance that the content has (AVIF: %s)', (takesAvif) => {
  const { first, shell } = firstContent();
  const files = [...first, ...shell].map((file) => (takesAvif ? file : webpOf(file)));
  expect(files.filter(isLost)).toEqual([]);
  // Also notices an empty list in the AVIF case, which the check above would let pass.
  expect(files.some((file) => file.endsWith('avif'))).toBe(takesAvif);
});
