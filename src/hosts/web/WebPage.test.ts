/*
 * Tests how the page reloads and copies texts, with fake timers and with stubs for the browser's
 * globals. WebPage keeps its reload reasons in module state and reads `navigator` and `location`
 * while it loads, so each test imports a new copy after the stubs are in place. The tests then
 * change `answer` to decide what the server says.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const left = vi.fn();
let answer: () => Promise<{ ok: boolean; status: number }>;
let page: typeof import('./WebPage');

beforeEach(async () => {
  vi.useFakeTimers();
  vi.resetModules();
  left.mockClear();
  answer = () => Promise.reject(new Error('offline'));
  vi.stubGlobal('navigator', { userAgent: '' });
  vi.stubGlobal('location', { origin: 'http://game', pathname: '/', href: 'http://game/', search: '', reload: left });
  // Calls `answer` anew for each request, so that a test can change the reply while retries are
  // under way.
  vi.stubGlobal('fetch', () => answer());
  // Has to be imported after `resetModules`, so that WebPage's own imports find the same connected
  // instance.
  const { connectPorts } = await import('#framework/host/ports');
  connectPorts({ log: () => undefined });
  page = await import('./WebPage');
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a reload without a connection waits until the server answers', async () => {
  const { webPage } = page;
  // The first press starts the retries, and the later ones only hurry them. 17 presses of 300 ms
  // make 5.1 seconds offline.
  for (let press = 0; press < 17; press++) {
    webPage.reload();
    await vi.advanceTimersByTimeAsync(300);
  }
  answer = async () => ({ ok: false, status: 502 });
  webPage.reload();
  await vi.advanceTimersByTimeAsync(300);
  expect(left).not.toHaveBeenCalled();
  answer = async () => ({ ok: true, status: 200 });
  webPage.reload();
  await vi.advanceTimersByTimeAsync(300);
  expect(left).toHaveBeenCalledTimes(1);
});

test.each([
  ['stays', 0],
  ['reloads if the player has requested a reload, too', 1],
])('a page that no longer needs a reload when the server answers %s', async (_what, times) => {
  let isBlind = true;
  // With 0, this is the only reason and it lapses, so the page stays. With 1, the player's reason
  // always holds, so the page reloads once.
  void page.reload(() => isBlind);
  await vi.advanceTimersByTimeAsync(300);
  if (times) page.webPage.reload();
  isBlind = false;
  answer = async () => ({ ok: true, status: 200 });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(left).toHaveBeenCalledTimes(times);
});

test.each([
  ['is missing', {}],
  ['refuses', { clipboard: { writeText: () => Promise.reject(new Error('Write permission denied.')) } }],
])('copies with a text field if the clipboard %s, and reports if that fails, too', async (_what, device) => {
  vi.stubGlobal('navigator', { userAgent: '', ...device });
  let isAllowed = true;
  const field = { value: '', style: {}, select: vi.fn(), remove: vi.fn() };
  const execCommand = vi.fn(() => isAllowed);
  vi.stubGlobal('document', { createElement: () => field, body: { append: () => {} }, execCommand });
  await page.webPage.copy('7');
  expect([field.value, execCommand.mock.calls]).toEqual(['7', [['copy']]]);
  isAllowed = false;
  await expect(page.webPage.copy('7')).rejects.toThrow('did not copy');
});
