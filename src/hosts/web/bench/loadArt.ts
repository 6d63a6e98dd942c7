/*
 * Downloads the index files and picture pages of two bundles and turns them into the lookups that
 * the board scene draws from. An index names the pages of an atlas or font; the pages are loaded
 * first, and then each stored frame is joined with its page. Atlases and fonts share one map of
 * pages by address. Nothing is returned until everything has loaded, and a missing bundle, atlas,
 * page or name throws an error that names it.
 */
import { BitmapFont, SpriteFrame, type TexturePage } from '#engine/assets/assets';
import { type BundleIndex, frameShape, type StoredFrame, type StoredPage } from '#engine/assets/formats';
import type { Letters } from '../pictures/DigitsPicture';
import { loadPage } from '../textures';
import type { Art } from './boardScene';

async function fetchText(url: string): Promise<string> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`${url}: ${response.status}`);
  return response.text();
}

/** Loads the built pictures of the board. `bundles` holds the folder of each bundle by its name. */
export async function loadArt(bundles: { readonly [name: string]: string }): Promise<Art> {
  const pages = new Map<string, Promise<TexturePage>>();
  const openBundle = async (name: string) => {
    const folder = bundles[name];
    if (!folder) throw new Error(`The content has no bundle "${name}"; known are ${Object.keys(bundles).join(', ')}.`);
    return { folder, index: JSON.parse(await fetchText(`${folder}/index.json`)) as BundleIndex };
  };
  const loadPages = (stored: readonly StoredPage[], ownFolder: string) =>
    Promise.all(
      stored.map((page) => {
        const url = `${page.bundle ? bundles[page.bundle] : ownFolder}/${page.file}`;
        // The map keeps the promise, not the finished page, and is filled without waiting. Two
        // atlases that load at the same time therefore share one download of a common page.
        const loadedPage = pages.get(url) ?? loadPage(url);
        pages.set(url, loadedPage);
        return loadedPage;
      }),
    );
  const frames =
    (path: string, stored: readonly StoredPage[], loaded: readonly TexturePage[]) =>
    ([name, frame]: [string, StoredFrame]): [string, SpriteFrame] => {
      // A frame without a page number lies on page 0. The same index fits both lists because
      // `Promise.all` keeps the order of the stored pages.
      const [page, picture] = [stored[frame.page ?? 0], loaded[frame.page ?? 0]];
      if (!page || !picture) throw new Error(`The frame "${name}" of "${path}" lies on a page that is not there.`);
      return [name, new SpriteFrame(`${path}#${name}`, picture, frameShape(frame, page), name)];
    };
  const atlas = async (bundle: string, path: string) => {
    const { folder, index } = await openBundle(bundle);
    const stored = index.assets.spriteAtlas?.[path];
    if (!stored) throw new Error(`The bundle "${bundle}" has no atlas "${path}".`);
    const loaded = await loadPages(stored.pages, folder);
    return new Map(Object.entries(stored.frames).map(frames(path, stored.pages, loaded)));
  };
  // The common bundle is opened once more here because `atlas` returns only frames, while the
  // fonts below need the index and its folder.
  const [common, items, { folder, index }] = await Promise.all([
    atlas('gameassets_common5', 'common'),
    atlas('remote_merge_init', 'icon_merge_items'),
    openBundle('gameassets_common5'),
  ]);
  const fonts = new Map<string, BitmapFont>();
  for (const [name, font] of Object.entries(index.assets.font ?? {})) {
    const advance = new Map(Object.entries(font.letters).map(([letter, { advance }]) => [letter, advance]));
    const letters: Letters = { font, pages: await loadPages(font.pages, folder) };
    fonts.set(name, new BitmapFont(name, font.size, font.lineHeight, advance, letters));
  }
  const list = [...items.values()];
  const find = <T>(from: ReadonlyMap<string, T>, name: string): T => {
    const found = from.get(name);
    if (!found) throw new Error(`The board needs "${name}"; the content has ${[...from.keys()].join(', ')}.`);
    return found;
  };
  return {
    frame: (name) => find(common, name),
    font: (name) => find(fonts, name),
    // Numbers past the end start again from the first picture, so the scene can ask for any index
    // from 0 up. With 20 pictures, number 30 gives the one at position 10.
    item: (number) => find(items, list[number % list.length]?.frameName ?? ''),
  };
}
