import { afterEach, expect, test, vi } from 'vitest';
import { connectPorts, resetPorts } from '#framework/ports';

afterEach(() => {
  resetPorts();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('whoever starts the game anew without a line keeps it on the screen until its address answers', async () => {
  vi.useFakeTimers();
  connectPorts({ log: () => undefined });
  const reload = vi.fn();
  let answer = () => Promise.reject<{ ok: boolean; status: number }>(new Error('offline'));
  vi.stubGlobal('navigator', { userAgent: '' });
  vi.stubGlobal('location', { origin: 'http://game', pathname: '/', href: 'http://game/', search: '', reload });
  vi.stubGlobal('fetch', () => answer());
  const { webPage } = await import('./WebPage');
  for (let press = 0; press < 17; press++) {
    webPage.reload();
    await vi.advanceTimersByTimeAsync(300);
  }
  answer = async () => ({ ok: false, status: 502 });
  webPage.reload();
  await vi.advanceTimersByTimeAsync(300);
  expect(reload).not.toHaveBeenCalled();
  answer = async () => ({ ok: true, status: 200 });
  webPage.reload();
  await vi.advanceTimersByTimeAsync(300);
  expect(reload).toHaveBeenCalledTimes(1);
});
