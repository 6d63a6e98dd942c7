import { ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { SpriteFrame, TexturePage } from '#engine/assets/assets';
import { GreyTexture } from './GreyTexture';
import { PackedPicture, type Pixels } from './PackedPicture';

const textures = { coloured: new WeakMap<SpriteFrame, Texture>(), grey: new WeakMap<SpriteFrame, Texture>() };

/** Pictures are stored for large screens. Without mipmaps, they would flicker on small ones. */
const STYLE = { autoGenerateMipmaps: true, scaleMode: 'linear', mipmapFilter: 'nearest' } as const;

const asPage = (source: TextureSource): TexturePage => ({
  width: source.pixelWidth,
  height: source.pixelHeight,
  image: source,
});

/** Creates a texture page from a picture that is already loaded. `pageFrom` creates one from a file. */
export function pageOf(image: HTMLCanvasElement | HTMLImageElement): TexturePage {
  return asPage(new ImageSource({ ...STYLE, resource: image, alphaMode: 'premultiply-alpha-on-upload' }));
}

export async function pageFrom(file: Blob, label: string): Promise<TexturePage> {
  return asPage(await PackedPicture.open(file, { ...STYLE, label }));
}

/** Creates a texture page from an image. Calls `load` again when the image is needed after it was freed. */
export async function pageFromImage(load: () => Promise<Pixels>): Promise<TexturePage> {
  return asPage(await PackedPicture.load(load, STYLE));
}

export function freePage(page: TexturePage): void {
  (page.image as TextureSource | undefined)?.destroy();
}

export function textureOf(frame: SpriteFrame, isGrey = false): Texture {
  const cache = textures[isGrey ? 'grey' : 'coloured'];
  const cachedTexture = cache.get(frame);
  if (cachedTexture) return cachedTexture;
  const source = frame.page.image as TextureSource | undefined;
  if (!source) throw new Error(`The picture "${frame.path}" has no texture in this browser.`);
  const { x, y, width, height } = frame.shape;
  const texture = new (isGrey ? GreyTexture : Texture)({ source, frame: new Rectangle(x, y, width, height) });
  cache.set(frame, texture);
  frame.whenFreed(() => {
    cache.delete(frame);
    texture.destroy(false);
  });
  return texture;
}

export async function loadPage(url: string): Promise<TexturePage> {
  const response = await fetch(url);
  if (!response.ok) throw new Error(`The picture "${url}" did not load: ${response.status} ${response.statusText}`);
  return pageFrom(await response.blob(), url);
}
