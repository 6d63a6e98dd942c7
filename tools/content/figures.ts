import { type Skeleton, skeleton } from '#content/anim/skeleton';
import type { Picture } from '#content/art/pictures';
import type { StoredAnimation } from '#engine/assets/formats';
import type { Figure } from '../../content/anim/figures.mjs';
import type { Bundles } from './Bundles';
import { type Cache, codeOf } from './Cache';
import { encodePage } from './encodePage';
import { LARGEST_PAGE, pack } from './packer';
import { Rasteriser } from './Rasteriser';
import { withPlace } from './withPlace';

const GAP = 2;

/**
 * Builds figures, and adds them to their bundles. Each figure has its own atlas page. Figures of unwanted bundles
 * become placeholders.
 */
export async function buildFigures(
  figures: { readonly [path: string]: () => Figure },
  bundles: Bundles,
  cache: Cache,
  rasteriser: Rasteriser,
): Promise<void> {
  await Promise.all(
    Object.entries(figures).map(([path, recipe]) =>
      bundles.isWantedPath(path)
        ? withPlace(`figure ${path}`, () => buildFigure(path, recipe, bundles, cache, rasteriser))
        : bundles.addPlaceholder('spine', path),
    ),
  );
}

async function buildFigure(path: string, recipe: () => Figure, bundles: Bundles, cache: Cache, rasteriser: Rasteriser) {
  const { json, pictures } = skeleton(recipe());
  const name = path.slice(path.lastIndexOf('/') + 1);
  const code = await codeOf(import.meta.url, 'figures.ts', 'Rasteriser.ts', 'packer.ts', 'encodePage.ts');
  const key = [code, name, pictures.map((picture) => [picture.name, ...Rasteriser.keyOf(picture)])];
  const {
    'page.webp': webp,
    'page.avif': avif,
    'page.atlas': atlas,
  } = await cache.files('figures', key, () => draw(name, pictures, rasteriser));
  if (!webp || !avif || !atlas) throw new Error(`The cached figure ${path} is damaged. Delete .cache/content.`);
  const text = atlas.toString();
  const [, width = 0, height = 0] = (/size:(\d+),(\d+)/.exec(text) ?? []).map(Number);
  const stored = bundles.page(path, `${name}.webp`, { webp, avif });
  const { file, size } = bundles.file(path, `${name}.json`, Buffer.from(JSON.stringify(json)));
  bundles.add('spine', path, {
    skeleton: { file, size },
    atlas: text,
    pages: [{ ...stored, width, height, resolution: 1 }],
    animations: Object.fromEntries(Object.entries(json.animations).map(([each, moves]) => [each, findTimes(moves)])),
    skins: json.skins.map((skin) => skin.name),
  });
}

async function draw(name: string, pictures: readonly Picture[], rasteriser: Rasteriser) {
  const rasters = pictures.map(async (picture) => ({ ...(await rasteriser.render(picture)), name: picture.name }));
  const [bin, ...more] = pack(await Promise.all(rasters), { gap: GAP, border: 1 });
  if (!bin || more.length) throw new Error(`The pictures need more than one page of ${LARGEST_PAGE} pixels.`);
  const { width, height, placed } = bin;
  const lines = placed.flatMap(({ x, y, what: raster }) => {
    const below = raster.fullHeight - raster.top - raster.height;
    return [
      raster.name,
      `bounds:${x},${y},${raster.width},${raster.height}`,
      `offsets:${raster.left},${below},${raster.fullWidth},${raster.fullHeight}`,
    ];
  });
  const parts = placed.map(({ x, y, what }) => ({ input: what.png, left: x, top: y }));
  const { webp, avif } = await encodePage(width, height, parts, 84);
  const atlas = [`${name}.webp`, `size:${width},${height}`, 'filter:Linear,Linear', ...lines, ''].join('\n');
  return { 'page.webp': webp, 'page.avif': avif, 'page.atlas': Buffer.from(atlas) };
}

/** Returns the duration and the events of an animation. With them, animations also work without a renderer. */
function findTimes(moves: Skeleton['animations'][string]): StoredAnimation {
  let duration = 0;
  const search = (value: unknown): void => {
    if (typeof value !== 'object' || value === null) return;
    if ('time' in value && typeof value.time === 'number') duration = Math.max(duration, value.time);
    for (const each of Object.values(value)) search(each);
  };
  search(moves);
  const events = 'events' in moves ? (moves.events as readonly { time?: number; name: string }[]) : [];
  return { duration, ...(events.length && { events: events.map(({ time = 0, name }) => [time, name] as const) }) };
}
