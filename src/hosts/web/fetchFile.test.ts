import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fetchFile } from './fetchFile';

/** A file that the test sends part by part. `isGivenUp` is true if the page has cancelled the request. */
class Sent {
  isGivenUp = false;
  private readonly line = new TransformStream<Uint8Array, Uint8Array>(undefined, undefined, { highWaterMark: 99 });
  private readonly writer = this.line.writable.getWriter();
  readonly answer = new Response(this.line.readable);

  send = (text: string) => void this.writer.write(new TextEncoder().encode(text));
  end = () => void this.writer.close();
}

let files: Record<string, Sent>;
let caches: (string | undefined)[];
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('location', { href: 'http://game/' });
  files = {};
  caches = [];
  vi.stubGlobal('fetch', (url: string, { signal, cache }: RequestInit & { readonly signal: AbortSignal }) => {
    caches.push(cache);
    const file = new Sent();
    files[url] = file;
    signal.addEventListener('abort', () => Object.assign(file, { isGivenUp: true }));
    return url === 'unheard' ? new Promise(() => {}) : Promise.resolve(file.answer);
  });
});
afterEach(async () => {
  // Ends all requests that are still running.
  await pass(60);
  vi.useRealTimers();
});

/** Requests a file. The result has a `text` or an `error` once the request has ended. */
function ask(url: string) {
  const asked: { text?: string; error?: string } = {};
  fetchFile(url).then(
    ({ bytes }) => Object.assign(asked, { text: new TextDecoder().decode(bytes) }),
    ({ message }: Error) => Object.assign(asked, { error: message }),
  );
  return asked;
}

test('loads a slow file however long it takes, and the file that waits for it', async () => {
  const [slow, next] = [ask('slow'), ask('next')];
  for (const part of 'trickling') {
    await pass(7);
    files.slow?.send(part);
  }
  files.slow?.end();
  await pass(7);
  files.next?.send('at last');
  files.next?.end();
  await pass(0);
  expect([slow, next]).toEqual([{ text: 'trickling' }, { text: 'at last' }]);
});

test.each(['unheard', 'half'])('gives up a file whose data stops arriving: %s', async (url) => {
  const lost = ask(url);
  files.half?.send('ha');
  await pass(7);
  expect(lost).toEqual({});
  // The first request must fail, although data of a file that was requested later still arrives.
  ask('later');
  for (let second = 0; second < 3; second++) {
    files.later?.send('.');
    await pass(1);
  }
  expect(lost.error).toContain(url);
  expect(files[url]?.isGivenUp).toBe(true);
});

test('waits longer for a file while the page is loading scripts, but not without end', async () => {
  const start = { earlyRequests: new Map(), missingScripts: 2, progressCount: 1, cancelUnused: () => {} };
  vi.stubGlobal('pageStart', start);
  const file = ask('unheard');
  await pass(25);
  start.progressCount++;
  await pass(25);
  expect(file).toEqual({});
  await pass(10);
  expect(file.error).toContain('unheard');
  // The page's scripts have stopped arriving, so new requests no longer get extra time.
  const next = ask('unheard');
  await pass(10);
  expect(next.error).toContain('unheard');
  vi.stubGlobal('pageStart', undefined);
});

test("uses the page's request for a file, and cancels all requests of the page if that one fails", async () => {
  const connection = new AbortController();
  const answer = new Promise<undefined>(() => {});
  const letGo = vi.fn();
  const answers = new Map([['http://game/list', { answer, connection }]]);
  vi.stubGlobal('pageStart', { earlyRequests: answers, missingScripts: 0, progressCount: 0, cancelUnused: letGo });
  const lost = ask('list');
  await pass(10);
  expect(lost.error).toContain('list');
  expect([files.list, connection.signal.aborted]).toEqual([undefined, true]);
  expect(letGo).toHaveBeenCalledOnce();

  const next = ask('list');
  await pass(0);
  files.list?.send('here');
  files.list?.end();
  await pass(0);
  expect(next).toEqual({ text: 'here' });
  ask('list');
  await pass(0);
  // The file has arrived completely, so the browser's cache can be used again.
  expect(caches).toEqual(['reload', undefined]);
});
