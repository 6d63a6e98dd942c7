import { expect, it, vi } from 'vitest';
import type { Machine } from './Machine';
import { MiniAssets } from './MiniAssets';

vi.mock('#hosts/web/textures', () => import('#tools/fullGame/undrawnTextures'));
vi.mock('#hosts/web/skeletonOf', () => ({ skeletonOf: () => undefined }));

const SERVER = 'https://game.example';

it('downloads pictures first if the runtime loads them only from the phone', async () => {
  const requested: string[] = [];
  const downloads = new Set<string>();
  const machine: Partial<Machine> = {
    createImage() {
      const image = { onload() {}, onerror() {} };
      const set = (address: string) => {
        requested.push(address);
        setTimeout(() => (address.startsWith(SERVER) ? image.onerror() : image.onload()));
      };
      return Object.defineProperty(image, 'src', { set }) as unknown as HTMLImageElement;
    },
    downloadFile({ url, success }) {
      downloads.add(url);
      success({ statusCode: url.includes('missing') ? 404 : 200, tempFilePath: `temporary/${downloads.size}` });
      return undefined;
    },
  };
  const assets = new MiniAssets(SERVER, machine as Machine);
  await expect(assets.picture('missing.webp')).rejects.toThrow('missing.webp');
  await assets.picture('a.webp');
  await assets.picture('b.webp');
  expect(requested).toEqual([`${SERVER}/missing.webp`, `${SERVER}/a.webp`, 'temporary/2', 'temporary/3']);
});
