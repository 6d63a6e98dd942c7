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
    for (let attempt = 0; attempt < 2; attempt++) await expect(assets[kind](`/busy/${kind}`, 1)).rejects.toThrow();
    expect(cacheModes).toEqual([undefined, 'reload']);
  },
);
