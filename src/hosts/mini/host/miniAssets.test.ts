/*
 * Tests how pictures are loaded when a runtime accepts or refuses web addresses. A fake image
 * records each address it is given in `requested`, and a fake download returns numbered temporary
 * paths, so the list shows both the order of attempts and which download a picture came from.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { Pixels } from '#hosts/web/PackedPicture';
import type { Machine } from './Machine';
import { MiniAssets } from './MiniAssets';

// Runs the loader once and also hands it out, so that a test can repeat the loading as a later
// redraw would.
vi.mock('#hosts/web/textures', () => ({
  pageFromImage: async (load: Load) => {
    const first = await load();
    return { first, load };
  },
}));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: () => undefined }));

type Load = () => Promise<Pixels>;

const SERVER = 'https://game.example';
let requested: string[];

/** Creates the assets of a runtime without stored files. `refuses` returns true for addresses that it cannot load. */
function open(refuses: (address: string) => boolean): MiniAssets {
  let downloads = 0;
  const machine: Partial<Machine> = {
    createImage() {
      const image = { width: 132, height: 132, onload() {}, onerror() {} };
      const set = (address: string) => {
        requested.push(address);
        // Answers later, so handlers that are assigned after `src` are still called.
        setTimeout(() => (refuses(address) ? image.onerror() : image.onload()));
      };
      return Object.defineProperty(image, 'src', { set }) as unknown as HTMLImageElement;
    },
    downloadFile({ url, success }) {
      downloads++;
      success({ statusCode: url.includes('missing') ? 404 : 200, tempFilePath: `temporary/${downloads}` });
      return undefined;
    },
  };
  return new MiniAssets(SERVER, machine as Machine);
}

beforeEach(() => {
  requested = [];
});

// The failed download of `missing.webp` is number 1 and changes nothing: `a.webp` still tries its
// URL first. Once download 2 has worked, `b.webp` goes straight to download 3.
it('downloads pictures first if the runtime loads them only from the phone', async () => {
  const assets = open((address) => address.startsWith(SERVER));
  await expect(assets.picture('missing.webp')).rejects.toThrow('missing.webp');
  await assets.picture('a.webp');
  await assets.picture('b.webp');
  expect(requested).toEqual([`${SERVER}/missing.webp`, `${SERVER}/a.webp`, 'temporary/2', 'temporary/3']);
});

// A second download would appear as `temporary/2`, so the repeated `temporary/1` proves that the
// file on the phone is read again.
it.each([
  ['keeps a small image if the runtime has loaded its URL', false, [`${SERVER}/a.webp`]],
  ['reads a downloaded file again', true, [`${SERVER}/a.webp`, 'temporary/1', '', 'temporary/1']],
])('needs no network to draw a picture again: %s', async (_, refusesUrls, addresses) => {
  const page = await open((address) => refusesUrls && address.startsWith(SERVER)).picture('a.webp');
  const { first, load } = page as unknown as { first: Pixels; load: Load };
  first.free();
  await load();
  expect(requested).toEqual(addresses);
});
