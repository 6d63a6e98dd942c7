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

interface Link {
  readonly rel: string;
  readonly href: string;
  readonly fetchPriority?: string;
  readonly onload?: () => void;
  readonly onerror?: () => void;
}

/** A page that waits for two scripts beside its first. */
function open(title: object | null) {
  const links: Link[] = [];
  const document = {
    getElementById: () => title,
    createElement: () => ({ relList: { supports: () => true } }),
    head: { append: (link: Link) => links.push(link) },
  };
  const fetch = vi.fn(async (_address: string) => undefined);
  const message = { textContent: '' };
  const tell = () => Object.assign(message, { textContent: 'once more?' });
  const around = { document, navigator: { vendor: '' }, URL, location: 'http://game/', fetch, message, tell };
  const page = { ...around, setTimeout, clearTimeout, firstArrived: () => {} };
  runInNewContext(fetchNext(['/a.js', '/b.js']), page);
  return { page, links, fetch, message };
}

test('who waits for a script that does not come may begin anew, until it is there', () => {
  vi.useFakeTimers();
  const { page, links, message } = open(null);
  const pass = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    return message.textContent;
  };
  expect(pass(30)).toBe('');
  page.firstArrived();
  const [first, last] = links.filter(({ rel }) => rel === 'modulepreload');
  expect(pass(30)).toBe('');
  first?.onload?.();
  expect([pass(30), pass(30)]).toEqual(['', 'once more?']);
  last?.onload?.();
  expect(pass(99)).toBe('');
  vi.useRealTimers();
});

test.each([
  ['while the title is on the screen', { currentSrc: 'title.webp' }, true],
  ['not when the game was there before its last script', null, false],
])('the page asks ahead %s', (_when, title, asks) => {
  const { page, links, fetch } = open(title);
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
