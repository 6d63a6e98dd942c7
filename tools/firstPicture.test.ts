/*
 * Runs the real index.html through the plugin's handler and looks up its pictures in dist/content,
 * so the content must be built first.
 */
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import { withPictures } from './firstPicture';

const root = fileURLToPath(new URL('../', import.meta.url));

test('the page names pictures that the built content has', () => {
  const html = withPictures(readFileSync(`${root}index.html`, 'utf8'));
  const pictures = [...html.matchAll(/<(?:img|source)[^>]* src(?:set)?="([^"]+)"/g)].map(([, path = '']) => path);
  // If the pattern matched nothing, the empty list would pass the next check.
  expect(pictures).toHaveLength(3);
  expect(pictures.filter((path) => !existsSync(`${root}dist/content${path}`))).toEqual([]);
});
