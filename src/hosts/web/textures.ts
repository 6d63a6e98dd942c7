import { ImageSource, Rectangle, Texture, TextureSource } from 'pixi.js';
import type { SpriteFrame, TexturePage } from '#engine/assets/assets';
import { PACKED, PackedPicture } from './PackedPicture';
import type { PagePicture, PicturePages } from './PicturePages';

const textures = new WeakMap<SpriteFrame, Texture>();

/** Pictures are stored for large screens; small ones would see them flicker. */
const STYLE = { autoGenerateMipmaps: true, scaleMode: 'linear', mipmapFilter: 'nearest' } as const;

const asPage = (source: TextureSource): TexturePage => ({
  width: source.pixelWidth,
  height: source.pixelHeight,
  image: source,
});

/** A picture that is ready to be drawn. */
export function pageOf(image: HTMLCanvasElement | HTMLImageElement): TexturePage {
  return asPage(new ImageSource({ ...STYLE, resource: image, alphaMode: 'premultiply-alpha-on-upload' }));
}

/** A picture file, unpacked off the main thread. */
export async function pageFrom(file: Blob, label: string): Promise<TexturePage> {
  const resource = await PackedPicture.open(file);
  const source = new TextureSource({ ...STYLE, resource, label, alphaMode: 'premultiplied-alpha' });
  source.uploadMethodId = PACKED;
  return asPage(source);
}

export function freePage(page: TexturePage): void {
  const source = page.image as TextureSource | undefined;
  const { resource } = source ?? {};
  source?.destroy();
  if (resource instanceof PackedPicture) resource.free();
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
  const image = (frame.page.image as TextureSource | undefined)?.resource as CanvasImageSource | PackedPicture;
  if (!image || !frame.isValid) return undefined;
  const { x, y, width, height } = frame.shape;
  return pages.show(`grey ${frame.path} ${frame.name} ${x} ${y}`, width, height, (context, left, top) => {
    if (image instanceof PackedPicture) image.paint(context, frame.shape, left, top);
    else context.drawImage(image, x, y, width, height, left, top, width, height);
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

export async function loadPage(url: string): Promise<TexturePage> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`The picture "${url}" did not load: ${answer.status} ${answer.statusText}`);
  return pageFrom(await answer.blob(), url);
}
