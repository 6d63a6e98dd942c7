import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { runInNewContext } from 'node:vm';
import { expect, test, vi } from 'vitest';
import { fetchNext, firstContent } from './firstFiles';
import { withPictures } from './firstPicture';

const root = fileURLToPath(new URL('../', import.meta.url));
const isLost = (path: string): boolean => !existsSync(`${root}dist/content/${path}`);

test('the page names pictures that the built content has', () => {
  const html = withPictures(readFileSync(`${root}index.html`, 'utf8'));
  const pictures = [...html.matchAll(/<(?:img|source)[^>]* src(?:set)?="([^"]+)"/g)].map(([, path = '']) => path);
  expect(pictures).toHaveLength(5);
  expect(pictures.filter(isLost)).toEqual([]);
});

test.each([true, false])('the page asks ahead for content that is there; AVIF: %s', (takesAvif) => {
  const files = Object.values(firstContent(takesAvif)).flat();
  expect(files.filter(isLost)).toEqual([]);
  expect(files.some((file) => file.endsWith('avif'))).toBe(takesAvif);
});

test.each([
  ['while the title is on the screen', { currentSrc: 'title.webp' }, true],
  ['not when the game was there before its last script', null, false],
])('the page asks ahead %s', (_when, title, asks) => {
  const links: { rel: string; href: string; fetchPriority?: string; onload?: () => void; onerror?: () => void }[] = [];
  const document = {
    getElementById: () => title,
    createElement: () => ({}),
    head: { append: (link: (typeof links)[number]) => links.push(link) },
  };
  const fetch = vi.fn(async (_address: string) => undefined);
  const page = { document, navigator: { vendor: '' }, firstArrived: () => {}, URL, location: 'http://game/', fetch };
  runInNewContext(fetchNext(['/a.js', '/b.js']), page);
  page.firstArrived();
  const before = links.length;
  for (const { onload } of [...links]) onload?.();
  expect(links.length > before).toBe(asks);
  expect(links.some(({ fetchPriority }) => fetchPriority === 'low')).toBe(asks);
  // Only this one is never kept by the browser.
  expect(fetch.mock.calls).toEqual([[expect.stringMatching(/bundle_build\.txt\?t=\d+$/)]]);

  const [list] = links.filter(({ href }) => href.endsWith('fonts.json'));
  list?.onerror?.();
  expect(fetch.mock.lastCall).toEqual([list?.href]);
});
