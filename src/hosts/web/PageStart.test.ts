/*
 * Tests the page's behaviour before the game runs: messages about a slow network, early requests
 * and reloads. `open` replaces the browser's globals by stubs that record links, requests and
 * listeners. The tests then play network, player and browser by calling the recorded callbacks,
 * and move the faked time with `pass`. The fake timers must be installed before `open`, which
 * `beforeEach` ensures.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PageStart } from './PageStart';

/**
 * An element that the page appends to the head. Calling `onload` simulates that its script has
 * arrived.
 */
interface Link {
  readonly onload: () => void;
  readonly onerror: () => void;
}

/**
 * A recorded call of `fetch`. It stays open until the test calls `answer`. Aborting does not
 * settle it, so the tests look at `signal.aborted`.
 */
interface Question {
  readonly address: string;
  readonly signal: AbortSignal;
  readonly priority?: string;
  readonly cache?: string;
  readonly answer: (response: Partial<Response>) => void;
}

const FILES = {
  opening: ['/first.js'],
  scripts: ['/a.js', '/b.js'],
  texts: {},
  first: ['tables', 'picture.avif'],
  shell: ['room'],
};

/** Starts a page whose first script needs two more scripts. */
function open(title: object | null, knowsWord = true) {
  const links: Link[] = [];
  const asked: Question[] = [];
  // Window and document share this map, and it holds one listener per event name.
  const hears = new Map<string, (event: object) => void>();
  const addEventListener = (name: string, listener: (event: object) => void) => void hears.set(name, listener);
  // Returned for every id. The page replaces `onclick`, and the tests call it as a tap.
  const message = { textContent: '', onclick: () => {} };
  const style = new Map<string, string>();
  // Neither succeeds nor fails by itself. A test triggers the failure by calling `onerror`.
  const databaseRequest = { error: new Error('refused'), onerror: () => {} };
  vi.stubGlobal('indexedDB', { open: () => databaseRequest });
  vi.stubGlobal('addEventListener', addEventListener);
  vi.stubGlobal('HTMLScriptElement', class {});
  vi.stubGlobal('HTMLImageElement', class {});
  vi.stubGlobal('location', { href: 'http://game/?friend=1', reload: vi.fn() });
  vi.stubGlobal('document', {
    addEventListener,
    getElementById: () => message,
    querySelector: (selector: string) => (selector === '#title' ? title : null),
    createElement: () => ({ relList: { supports: () => knowsWord } }),
    head: { append: (link: Link) => links.push(link) },
    documentElement: { style: { getPropertyValue: (name: string) => style.get(name) ?? '' } },
  });
  vi.stubGlobal('fetch', (address: string, options: Omit<Question, 'address' | 'answer'>) => {
    return new Promise((answer) => asked.push({ ...options, address, answer }));
  });
  const page = new PageStart(FILES);
  page.begin(true);
  // Returns the message shown after the given time. It runs timers only, not promise callbacks.
  // After an answer, tests therefore await `advanceTimersByTimeAsync(0)`.
  const pass = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    return message.textContent;
  };
  return { page, links, asked, pass, hears, message, style, databaseRequest };
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const SLOW = '网络有点慢，还在加载…';
const AGAIN = '网络开小差了，点这里再试一次';

test('while a script is missing, says that the connection is slow, and then offers to reload', () => {
  const { page, links, asked, message, pass } = open(null);
  expect(pass(14)).toBe('');
  page.firstArrived();
  // Each arriving script starts the wait anew. Without any, the page offers the reload after 41 s
  // at the latest, as other tests show. Here it still says SLOW 44 s after the start, because the
  // first script came at 14 s, and again at 74 s, because the next one came at 44 s.
  expect([pass(14), pass(16)]).toEqual(['', SLOW]);
  const before = asked.length;
  // A tap has no effect while the page only says that the connection is slow.
  message.onclick();
  expect(asked).toHaveLength(before);
  links[0]?.onload();
  expect([pass(30), pass(30)]).toEqual([SLOW, AGAIN]);
  links[1]?.onload();
  expect(pass(99)).toBe('');
});

test('waits only for the first script if the browser sends no load events for the others', () => {
  // Here `supports` returns false, so the page cannot learn when the other scripts arrive, and
  // must not wait for them.
  const { page, pass } = open(null, false);
  expect([pass(30), pass(30)]).toEqual([SLOW, AGAIN]);
  page.firstArrived();
  expect(pass(99)).toBe('');
  expect(page.scripts).toEqual(['/first.js']);
});

/**
 * `currentSrc` tells which format the browser has chosen; `picture.avif` is then requested as
 * `picture.webp`. The property `fetchPriority` exists only in browsers that know priorities.
 * Without it, `room` is not requested early, because it could not be marked as low.
 */
const TITLE = { currentSrc: 'title.webp' };

test.each([
  [
    'for all steps of the start while the title is visible',
    { ...TITLE, fetchPriority: '' },
    ['tables', 'picture.webp', 'room: low'],
  ],
  ['in the picture format that the browser supports', { currentSrc: 'title.avif' }, ['tables', 'picture.avif']],
  ['but none that could delay the login', TITLE, ['tables', 'picture.webp']],
  ['only while the title is visible', null, []],
])('the page requests files early %s', (_when, title, expected) => {
  const { page, links, asked } = open(title);
  page.firstArrived();
  // Leaves out what was requested before the remaining scripts arrived, such as the list of fonts.
  const before = asked.length;
  for (const { onload } of links) onload();
  const later = asked.slice(before).map(({ address, priority }) => (priority ? `${address}: ${priority}` : address));
  expect(later).toEqual(expected);
});

test('forgets a request that breaks off, so that the game loads the whole file', async () => {
  const { page, asked } = open(null);
  let breakOff = (): void => {};
  // The answer begins with one byte and then hangs. The constructor calls `start` at once, so
  // `breakOff` is already set when the test needs it.
  const half = new ReadableStream({
    start(line) {
      line.enqueue(new Uint8Array(1));
      breakOff = () => line.error(new Error('reset'));
    },
  });
  asked[0]?.answer(new Response(half));
  await vi.advanceTimersByTimeAsync(0);
  // A request whose body is still loading stays available to the game.
  expect(page.earlyRequests.has('http://game/fonts/fonts.json')).toBe(true);
  breakOff();
  await vi.advanceTimersByTimeAsync(0);
  expect(page.earlyRequests.has('http://game/fonts/fonts.json')).toBe(false);
});

test("cancels only unfinished requests, so that they don't delay new ones", async () => {
  const { page, links, asked } = open(TITLE);
  page.firstArrived();
  links[0]?.onload();
  // The three requests are in different states: the fonts are complete, `tables` has only its
  // first byte, and the picture has no answer at all.
  const [whole, half] = asked;
  whole?.answer(new Response('all'));
  half?.answer(new Response(new ReadableStream({ start: (line) => line.enqueue(new Uint8Array(1)) })));
  await vi.advanceTimersByTimeAsync(0);
  expect([...page.earlyRequests.keys()]).toEqual(
    ['fonts/fonts.json', 'tables', 'picture.webp'].map((file) => `http://game/${file}`),
  );
  page.cancelUnused();
  expect(asked.map(({ signal }) => signal.aborted)).toEqual([false, true, true]);
  expect([...page.earlyRequests.keys()]).toEqual(['http://game/fonts/fonts.json']);
  // The finished answer must still be readable after the others were cancelled.
  expect(await (await page.earlyRequests.get('http://game/fonts/fonts.json')?.answer)?.text()).toBe('all');
});

test('continues without copies of the stored texts if IndexedDB refuses', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const { page, databaseRequest } = open(null);
  // Lets pending promise callbacks run first, so that the page's own `onerror` is in place.
  await vi.advanceTimersByTimeAsync(0);
  databaseRequest.onerror();
  // The promise must resolve, not reject, so that code waiting for the copies goes on without
  // them.
  expect(await page.textCopies).toBeUndefined();
  expect(warn).toHaveBeenCalledOnce();
});

test('reloads as soon as the server answers after one tap', async () => {
  const { asked, pass, message } = open(null);
  pass(41);
  const before = asked.length;
  message.onclick();
  pass(7);
  expect(asked.slice(before)).toHaveLength(1);
  // 17 s after the tap, two requests without an answer have been given up, and a third is waiting.
  pass(10);
  const [lost, refused, last] = asked.slice(before);
  expect([lost, refused, last].map((each) => each?.signal.aborted)).toEqual([true, true, false]);
  // A refusal is no reason to reload, but the page goes on asking: 8 s later there is a new
  // request, and its success reloads the page once.
  last?.answer({ ok: false });
  await vi.advanceTimersByTimeAsync(0);
  expect(location.reload).not.toHaveBeenCalled();
  pass(8);
  asked.at(-1)?.answer({ ok: true });
  await vi.advanceTimersByTimeAsync(0);
  expect(location.reload).toHaveBeenCalledOnce();
  // Simulates that the game has started and removed the message. The page must send no more requests then.
  message.textContent = '';
  const all = asked.length;
  pass(60);
  expect(asked).toHaveLength(all);
});

test("fetches an incomplete first script again without the browser's cache", () => {
  const { asked, hears, message } = open(null);
  // An error thrown by a script has the window as its target, and `filename` names the script. A
  // file that failed to load is reported with its element as the target.
  hears.get('error')?.({
    target: globalThis,
    error: new SyntaxError('Unexpected end of input'),
    filename: '/first.js',
  });
  expect(message.textContent).toBe(AGAIN);
  // With `reload`, the browser fetches the file from the network and replaces the broken copy in
  // its cache.
  expect(asked.at(-1)).toMatchObject({ address: '/first.js', cache: 'reload' });
});

test('removes the AVIF version of a picture that the browser cannot decode', () => {
  const { hears, message } = open(null);
  // Takes the place of the element before the image that offers the AVIF version. Without it, the
  // browser can choose another format, so the player sees no message.
  const previousElementSibling = { remove: vi.fn() };
  const picture = Object.assign(new HTMLImageElement(), { previousElementSibling });
  hears.get('error')?.({ target: picture });
  expect(previousElementSibling.remove).toHaveBeenCalledOnce();
  expect(message.textContent).toBe('');
});

class Script {
  constructor(readonly src: string) {}
}

// Only a failure of the file listed in `opening` counts. A script from another host, or an unknown
// one from the same host, must not alarm the player.
test.each([
  ['the first script does not come', AGAIN, () => ({ target: new Script('http://game/first.js') })],
  ['the script of an ad blocker does not come', '', () => ({ target: new Script('http://ads/statistics.js') })],
  ['a carrier adds a broken script', '', () => ({ error: new SyntaxError(), filename: 'http://game/added.js' })],
])('%s: the page says "%s"', (_what, words, event) => {
  const { hears, message } = open(null);
  // Must follow `open`, which installs an empty class under this name.
  vi.stubGlobal('HTMLScriptElement', Script);
  hears.get('error')?.(event());
  expect(message.textContent).toBe(words);
});

test('shows no message above the running game, even if a script has never arrived', () => {
  const { page, pass } = open(null);
  expect(pass(41)).toBe(AGAIN);
  // Closing the box is final: neither the late first script nor another 60 s may bring a message
  // back.
  page.box.close();
  page.firstArrived();
  expect([pass(0), pass(60)]).toEqual(['', '']);
});

test('sends one request for many taps, and a new one for a tap after a refusal', async () => {
  const { asked, pass, message } = open(null);
  pass(41);
  const before = asked.length;
  // Nine taps within 3.6 s share one request, which is not restarted. Once it is refused, the next
  // tap asks again at once, which makes two in total.
  for (let press = 0; press < 9; press++) {
    message.onclick();
    pass(0.4);
  }
  expect(asked.slice(before).map(({ signal }) => signal.aborted)).toEqual([false]);
  asked.at(-1)?.answer({ ok: false });
  await vi.advanceTimersByTimeAsync(0);
  message.onclick();
  expect(asked).toHaveLength(before + 2);
});

test.each([
  ['reloads if the game was still loading', '0.92', 1],
  ['continues if the game was loaded', '1', 0],
])('a page that the browser restores from its cache %s', async (_what, progress, times) => {
  const { asked, hears, style } = open(null);
  style.set('--progress', progress);
  const before = asked.length;
  // `persisted` is false for a normal load, which needs no action. It is true if the page comes
  // back from the browser's cache.
  hears.get('pageshow')?.({ persisted: false });
  expect(asked).toHaveLength(before);
  hears.get('pageshow')?.({ persisted: true });
  // The optional call allows for the finished game, for which there may be no request to answer.
  asked[before]?.answer({ ok: true });
  await vi.advanceTimersByTimeAsync(0);
  expect(location.reload).toHaveBeenCalledTimes(times);
});
