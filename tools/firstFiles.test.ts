/*
 * Checks the addresses that the page names or asks for ahead against the files in `dist/content`,
 * then runs the script from `fetchNext` in a made-up page. `open` builds that page and returns the
 * links the script appends, the fetches it starts and `pass`, which moves the clock. A test plays
 * the browser: it calls `firstArrived`, then each link's `onload`, and answers fetches by hand.
 * The content must be built first, and the fake timers must be in place before `open`.
 */
import { existsSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { runInNewContext } from 'node:vm';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetchNext, firstContent } from './firstFiles';
import { withPictures } from './firstPicture';

const root = fileURLToPath(new URL('../', import.meta.url));
const isLost = (path: string): boolean => !existsSync(`${root}dist/content/${path}`);

test('the page names pictures that the built content has', () => {
  const html = withPictures(readFileSync(`${root}index.html`, 'utf8'));
  const pictures = [...html.matchAll(/<(?:img|source)[^>]* src(?:set)?="([^"]+)"/g)].map(([, path = '']) => path);
  // The count keeps the next check from passing on an empty list, should the pattern match
  // nothing.
  expect(pictures).toHaveLength(5);
  expect(pictures.filter(isLost)).toEqual([]);
});

test.each([true, false])('the page asks ahead for content that is there; AVIF: %s', (takesAvif) => {
  const files = Object.values(firstContent(takesAvif)).flat();
  expect(files.filter(isLost)).toEqual([]);
  // Without built content both lists are empty, so the AVIF case fails here although nothing
  // counted as lost.
  expect(files.some((file) => file.endsWith('avif'))).toBe(takesAvif);
});

interface Link {
  readonly onload: () => void;
  readonly onerror: () => void;
}

interface Question {
  readonly address: string;
  readonly signal: AbortSignal;
  readonly priority?: string;
  readonly answer: (response: Response) => void;
}

/** A page that waits for two scripts beside its first. */
function open(title: object | null, knowsWord = true) {
  const links: Link[] = [];
  const document = {
    getElementById: () => title,
    createElement: () => ({ relList: { supports: () => knowsWord } }),
    head: { append: (link: Link) => links.push(link) },
  };
  // A fetch stays pending until the test calls its `answer`, so a test decides which request ends
  // first.
  const asked: Question[] = [];
  const fetch = (address: string, options: Pick<Question, 'signal' | 'priority'>) =>
    new Promise((answer) => asked.push({ ...options, address, answer }));
  const message = { textContent: '' };
  const tell = () => Object.assign(message, { textContent: 'once more?' });
  const around = { document, AbortController, URL, location: 'http://game/', fetch, message, tell };
  // The script replaces these through `globalThis`; they stand here so that `page` has their
  // types.
  const made = { firstArrived: () => {}, letGo: () => {}, firstScripts: [], firstAnswers: new Map() };
  // Passed by hand because a new context has no timers of its own; these are the fake ones, which
  // `pass` moves.
  const page = { ...around, ...made, setTimeout, clearTimeout, addEventListener: () => {} };
  runInNewContext(fetchNext(['/a.js', '/b.js'], ['/first.js']), page);
  const pass = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    return message.textContent;
  };
  return { page, links, asked, pass };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('who waits for a script that does not come may begin anew, until it is there', () => {
  const { page, links, pass } = open(null);
  expect(pass(30)).toBe('');
  page.firstArrived();
  expect(pass(30)).toBe('');
  links[0]?.onload();
  // Each script that ends starts the 40 seconds afresh: 30 after the first link are too few, 60
  // are enough for the offer.
  expect([pass(30), pass(30)]).toEqual(['', 'once more?']);
  links[1]?.onload();
  expect(pass(99)).toBe('');
});

test('a browser that does not tell of scripts is not waited for: the game fetches them itself', () => {
  const { page, pass } = open(null, false);
  expect([pass(30), pass(30)]).toEqual(['', 'once more?']);
  page.firstArrived();
  // With no links to wait for, the count starts at 1, and the first script alone takes it to 0 and
  // clears the offer.
  expect(pass(99)).toBe('');
  expect(page.firstScripts).toEqual(['/first.js']);
});

const TITLE = { currentSrc: 'title.webp' };

test.each([
  ['for all while the title is on the screen', { ...TITLE, fetchPriority: '' }, { first: true, shell: true }],
  ['for nothing that could keep the login waiting', TITLE, { first: true, shell: false }],
  ['for nothing when the game was there before its last script', null, { first: false, shell: false }],
])('the page asks ahead %s', (_when, title, expected) => {
  const { page, links, asked } = open(title);
  page.firstArrived();
  // The requests made at the start are left out. Of three scripts two are still due here, so the
  // content has not been asked for yet.
  const before = asked.length;
  for (const { onload } of links) onload();
  const later = asked.slice(before);
  const isLow = ({ priority }: Question) => priority === 'low';
  expect({ first: later.some((each) => !isLow(each)), shell: later.some(isLow) }).toEqual(expected);
});

test('what breaks off halfway is left to the game, which then asks for the whole', async () => {
  const { page, asked } = open(null);
  let breakOff = (): void => {};
  const half = new ReadableStream({
    start(line) {
      line.enqueue(new Uint8Array(1));
      breakOff = () => line.error(new Error('reset'));
    },
  });
  // The first request is the one for the fonts list, which the script makes as soon as it runs.
  asked[0]?.answer(new Response(half));
  await vi.advanceTimersByTimeAsync(0);
  expect(page.firstAnswers.has('http://game/fonts/fonts.json')).toBe(true);
  breakOff();
  await vi.advanceTimersByTimeAsync(0);
  expect(page.firstAnswers.has('http://game/fonts/fonts.json')).toBe(false);
});

test('what has not come when something is given up keeps no later question waiting', async () => {
  const { page, asked } = open(null);
  const [whole, half] = asked;
  whole?.answer(new Response('all'));
  half?.answer(new Response(new ReadableStream({ start: (line) => line.enqueue(new Uint8Array(1)) })));
  await vi.advanceTimersByTimeAsync(0);
  page.letGo();
  // Exactly two requests are expected, so the build record must name a resource address for the
  // second.
  expect(asked.map(({ signal }) => signal.aborted)).toEqual([false, true]);
  expect([...page.firstAnswers.keys()]).toEqual(['http://game/fonts/fonts.json']);
  // The script read a clone to its end, so the body of the kept answer can still be read.
  expect(await (await page.firstAnswers.get('http://game/fonts/fonts.json').answer).text()).toBe('all');
});
