/*
 * Checks that a page is imported only after its scripts have arrived, with a mocked fetch in place
 * of the network.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { damagedUrls, fetchFile } from './fetchFile';
import { importFetched } from './importFetched';

vi.mock('./fetchFile');
afterEach(() => vi.resetAllMocks());

test('imports only scripts that were fetched, and fetches a missing one again at the next import', async () => {
  vi.stubGlobal('pageStart', { scripts: ['/first.js'], firstArrived: () => {} });
  const asked = vi.mocked(fetchFile).mockRejectedValueOnce(new Error('no more data arrived'));
  asked.mockResolvedValue({ bytes: new Uint8Array(), type: '' });
  const load = vi.fn(async () => 'the page');
  const open = () => importFetched(load, ['first.js', 'page.js', 'shared.js']);
  // The stubbed page start already lists first.js, so only page.js and shared.js are fetched, and
  // page.js fails.
  await expect(open()).rejects.toThrow('/page.js');
  expect(load).not.toHaveBeenCalled();
  expect(await Promise.all([open(), open()])).toEqual(['the page', 'the page']);
  // Both later calls share one new fetch of page.js, while shared.js is kept from the failed
  // import.
  expect(asked.mock.calls).toEqual([['/page.js'], ['/shared.js'], ['/page.js']]);
});

test("fetches an incomplete script again without the browser's cache", async () => {
  const asked = vi.mocked(fetchFile).mockResolvedValue({ bytes: new Uint8Array(), type: '' });
  const load = () => Promise.reject(new SyntaxError('Unexpected end of input'));
  await expect(importFetched(load, ['first.js', 'half.js'])).rejects.toThrow('end of input');
  expect([...damagedUrls]).toEqual(['/first.js', '/half.js']);
  // Skips the two fetches before the import; the other two are the repeats.
  expect(asked.mock.calls.slice(2)).toEqual([['/first.js'], ['/half.js']]);
});
