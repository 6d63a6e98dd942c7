/*
 * Replaces the global `fetch` with stubs to check how WebAssets reacts to answers that it cannot
 * decode: by bypassing the cache on the next attempt, or by falling back from AVIF to WebP.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { WebAssets } from './WebAssets';
import { WebSound } from './WebSound';

afterEach(() => vi.unstubAllGlobals());

it.each(['picture', 'sound'] as const)(
  'does not load a %s from the cache again that is an error message',
  async (kind) => {
    const cacheModes: (string | undefined)[] = [];
    vi.stubGlobal('fetch', async (_url: string, { cache }: RequestInit) => {
      cacheModes.push(cache);
      return new Response('{"error":"busy"}');
    });
    const assets = new WebAssets('', new WebSound());
    // The JSON text decodes neither as a picture nor as a sound, so both attempts reject. Only the
    // second one asks for `reload`.
    for (let attempt = 0; attempt < 2; attempt++) await expect(assets[kind](`/busy/${kind}`, 1)).rejects.toThrow();
    expect(cacheModes).toEqual([undefined, 'reload']);
  },
);

it('loads the WebP version of a picture if the browser cannot decode AVIF, and then of all pictures', async () => {
  const canvas = document.createElement('canvas');
  const webp = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/webp'));
  vi.stubGlobal('fetch', async (url: string) => new Response(url.endsWith('webp') ? webp : 'unknown encoding'));
  const assets = new WebAssets('', new WebSound());
  assets.takesAvif = true;
  // A new canvas measures 300 by 150, and only the WebP answer can yield this size.
  expect(await assets.picture('/room.avif')).toMatchObject({ width: canvas.width, height: canvas.height });
  expect(assets.takesAvif).toBe(false);
});
