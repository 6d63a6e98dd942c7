import { afterEach, expect, test, vi } from 'vitest';
import { damagedUrls, fetchFile } from './fetchFile';
import { importFetched } from './importFetched';

vi.mock('./fetchFile');
afterEach(() => vi.resetAllMocks());

test('a browser gets no script to import that has not come, and whoever asks again is not left with the lost one', async () => {
  vi.stubGlobal('pageStart', { scripts: ['/first.js'], firstArrived: () => {} });
  const asked = vi.mocked(fetchFile).mockRejectedValueOnce(new Error('nothing comes any more'));
  asked.mockResolvedValue({ bytes: new Uint8Array(), type: '' });
  const load = vi.fn(async () => 'the page');
  const open = () => importFetched(load, ['first.js', 'page.js', 'shared.js']);
  await expect(open()).rejects.toThrow('/page.js');
  expect(load).not.toHaveBeenCalled();
  expect(await Promise.all([open(), open()])).toEqual(['the page', 'the page']);
  expect(asked.mock.calls).toEqual([['/page.js'], ['/shared.js'], ['/page.js']]);
});

test('a script of which only half came without a word is fetched once more, past what the browser has kept of it', async () => {
  const asked = vi.mocked(fetchFile).mockResolvedValue({ bytes: new Uint8Array(), type: '' });
  const load = () => Promise.reject(new SyntaxError('Unexpected end of input'));
  await expect(importFetched(load, ['first.js', 'half.js'])).rejects.toThrow('end of input');
  expect([...damagedUrls]).toEqual(['/first.js', '/half.js']);
  expect(asked.mock.calls.slice(2)).toEqual([['/first.js'], ['/half.js']]);
});
