import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';

const PLAIN_PAGE = fileURLToPath(new URL('../../src/hosts/web/bench/plain/', import.meta.url));

/** JavaScript expression for the browser: returns the paths of all pictures that the game has loaded as textures. */
export const LOADED_PICTURES = `game.host.renderer.pixi.texture.managedTextures
  .filter((each) => /(webp|avif)$/.test(each?.label))
  .map(({ label }) => new URL(label, location.origin).pathname)`;

/** JavaScript expression for the browser: true as soon as the plain page shows its pictures. */
export const IS_PLAIN_PAGE_VISIBLE = 'window.shown';

/**
 * Builds a page that only shows pictures with PixiJS. Its loading time is a reference for that of the game. `builtPage`
 * is the folder of the built game, so that the same server serves both.
 */
export async function buildPlainPage(builtPage: string): Promise<void> {
  const output = { outDir: join(builtPage, 'plain'), emptyOutDir: true };
  await build({ root: PLAIN_PAGE, base: './', configFile: false, logLevel: 'error', build: output });
}

/** Returns the address of the plain page. `game` is the address of the game. */
export const plainPageAddress = (game: string, pictures: readonly string[]): string =>
  `${game}plain/index.html#${pictures.join()}`;
