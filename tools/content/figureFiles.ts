import { join } from 'node:path';
import { figures, pictures } from '../../content/anim/figures.mjs';
import { Bundles, bundleLocation } from './Bundles';
import { Cache } from './Cache';
import { buildFigures } from './figures';
import { Rasteriser } from './Rasteriser';

/**
 * Builds the figures for which `wanted` returns true. Returns their files and all pictures of content/anim/figures.mjs.
 * The keys are URLs.
 */
export async function figureFiles(
  root: string,
  wanted: (path: string) => boolean,
): Promise<ReadonlyMap<string, Buffer>> {
  const cache = new Cache(join(root, '.cache', 'content'));
  const rasteriser = new Rasteriser(cache);
  const bundles = new Bundles();
  const chosen = Object.entries(figures).filter(([path]) => wanted(path));
  await buildFigures(Object.fromEntries(chosen), bundles, cache, rasteriser);
  const contents = new Map(bundles.finish().map(({ name, files }) => [name, files]));
  const files = new Map<string, Buffer>();
  for (const [path] of chosen) {
    const built = bundles.get('spine', path);
    const stored = contents.get(bundleLocation(path).bundle);
    const [skeleton, page] = [built?.skeleton.file, built?.pages[0]?.file].map((file) => stored?.get(file ?? ''));
    if (!built || !skeleton || !page) throw new Error(`The figure ${path} was not built.`);
    files.set(`/${path}.json`, skeleton).set(`/${path}.atlas`, Buffer.from(built.atlas)).set(`/${path}.webp`, page);
  }
  for (const [path, picture] of Object.entries(pictures)) {
    files.set(`/${path}.webp`, (await rasteriser.render(picture)).png);
  }
  return files;
}
