import { ImageSource, Rectangle, Texture, type TextureSource } from 'pixi.js';
import type { SpriteFrame, TexturePage } from '#engine/assets/assets';
import type { PagePicture, PicturePages } from './PicturePages';

const textures = new WeakMap<SpriteFrame, Texture>();

/** Not every host knows bitmaps. */
const isBitmap = (picture: unknown): picture is ImageBitmap =>
  typeof ImageBitmap !== 'undefined' && picture instanceof ImageBitmap;

/** A picture, ready to be drawn. Bitmaps come with their colours multiplied by their alpha; others get that later. */
export function pageOf(image: ImageBitmap | HTMLCanvasElement | HTMLImageElement, label = ''): TexturePage {
  const source = new ImageSource({
    resource: image,
    label,
    alphaMode: isBitmap(image) ? 'premultiplied-alpha' : 'premultiply-alpha-on-upload',
    // Pictures are stored for large screens; small ones would see them flicker.
    autoGenerateMipmaps: true,
    scaleMode: 'linear',
    mipmapFilter: 'nearest',
  });
  return { width: source.pixelWidth, height: source.pixelHeight, image: source };
}

export function freePage(page: TexturePage): void {
  const source = page.image as TextureSource | undefined;
  const { resource } = source ?? {};
  source?.destroy();
  if (isBitmap(resource)) resource.close();
}

/** Sizes are pixels of the page. */
export function textureOf(frame: SpriteFrame): Texture {
  const known = textures.get(frame);
  if (known) return known;
  const source = frame.page.image as TextureSource | undefined;
  if (!source) throw new Error(`The picture "${frame.path}" has no texture in this browser.`);
  const { x, y, width, height } = frame.shape;
  const texture = new Texture({ source, frame: new Rectangle(x, y, width, height) });
  textures.set(frame, texture);
  frame.whenFreed(() => {
    textures.delete(frame);
    texture.destroy(false);
  });
  return texture;
}

/** The same picture without its colours; painted once, so that grey things draw together with all others. */
export function greyPicture(pages: PicturePages, frame: SpriteFrame): PagePicture | undefined {
  const image = (frame.page.image as TextureSource | undefined)?.resource as CanvasImageSource | undefined;
  if (!image || !frame.isValid) return undefined;
  const { x, y, width, height } = frame.shape;
  return pages.show(`grey ${frame.path} ${frame.name} ${x} ${y}`, width, height, (context, left, top) => {
    context.drawImage(image, x, y, width, height, left, top, width, height);
    const pixels = context.getImageData(left, top, width, height);
    const { data } = pixels;
    for (let i = 0; i < data.length; i += 4) {
      const light = (data[i] ?? 0) * 0.299 + (data[i + 1] ?? 0) * 0.587 + (data[i + 2] ?? 0) * 0.114;
      data[i] = light;
      data[i + 1] = light;
      data[i + 2] = light;
    }
    context.putImageData(pixels, left, top);
  });
}

/** Loads and decodes a picture file, off the main thread. */
export async function loadPage(url: string): Promise<TexturePage> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`The picture "${url}" did not load: ${answer.status} ${answer.statusText}`);
  return pageOf(await createImageBitmap(await answer.blob(), { premultiplyAlpha: 'premultiply' }));
}
