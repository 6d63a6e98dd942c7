import { ExtensionType, type GlTexture, TextureSource, type TextureSourceOptions } from 'pixi.js';
import { lifecycle } from '#engine/lifecycle';
import type { Size } from '#engine/math';

const PACKED = 'packed-picture';

/** Milliseconds that the game goes on without a picture that could not be unpacked, until it tries again. */
const RETRY_PAUSE_MS = 3000;

/** False in Safari up to 14. */
export const hasBitmaps = 'createImageBitmap' in globalThis;

/** Firefox up to 97 takes no wishes; it multiplies by itself. */
const decodeBitmap = (source: Blob | ImageBitmap, size?: ImageBitmapOptions): Promise<ImageBitmap> =>
  createImageBitmap(source, { premultiplyAlpha: 'premultiply', ...size }).catch((error: unknown) => {
    if (error instanceof TypeError) return createImageBitmap(source);
    throw error;
  });

/** Returns an image element that is used like a bitmap. Its colours are premultiplied when it is uploaded. */
async function decodeImage(file: Blob): Promise<ImageBitmap> {
  const image = new Image();
  const address = URL.createObjectURL(file);
  image.src = address;
  await image.decode().finally(() => URL.revokeObjectURL(address));
  return Object.assign(image, { close() {} });
}

const decode: (file: Blob, size?: ImageBitmapOptions) => Promise<ImageBitmap> = hasBitmaps ? decodeBitmap : decodeImage;

const nearestPower = (size: number): number => 2 ** Math.round(Math.log2(size));

/** Options that stretch a bitmap until its sides are powers of two. */
const asPowers = ({ width, height }: Size): ImageBitmapOptions => ({
  resizeWidth: nearestPower(width),
  resizeHeight: nearestPower(height),
  resizeQuality: 'medium',
});

/**
 * A picture file whose pixels only the graphics card keeps: beside them they would take the same memory once more. The
 * file itself stays, a tenth of that, for a card that has forgotten them or had to make room.
 */
export class PackedPicture extends TextureSource {
  static readonly living = new Set<PackedPicture>();
  /** True with WebGL 1, which makes mipmaps only for pictures whose sides are powers of two. */
  static isStretched = false;
  /** How often one has got its pixels. */
  static unpackedCount = 0;
  private unpacking: Promise<void> | undefined;
  /** On the page's clock, like the renderer's own times. */
  private unpackedAt = performance.now();
  /** It was drawn without its pixels. */
  private isEmpty = false;
  /** On the page's clock: until then the game does without it. */
  private retryAt = 0;

  private constructor(
    private readonly file: Blob,
    /** There until the card has taken it. */
    private bitmap: ImageBitmap | undefined,
    options: TextureSourceOptions,
  ) {
    super({ ...options, alphaMode: hasBitmaps ? 'premultiplied-alpha' : 'premultiply-alpha-on-upload' });
    this.uploadMethodId = PACKED;
    // The size of the texture stays that of the file, because sprites and skeletons name their parts in its pixels.
    if (bitmap) this.isPowerOfTwo = [bitmap.width, bitmap.height].every((size) => size === nearestPower(size));
    PackedPicture.living.add(this);
    PackedPicture.unpackedCount++;
  }

  static async open(file: Blob, options: TextureSourceOptions): Promise<PackedPicture> {
    const bitmap = await decode(file);
    const { width, height } = bitmap;
    if (!PackedPicture.isStretched) return new PackedPicture(file, bitmap, { ...options, width, height });
    const stretched = await decodeBitmap(bitmap, asPowers({ width, height }));
    bitmap.close();
    return new PackedPicture(file, stretched, { ...options, width, height });
  }

  /** What it takes on a card, with its smaller copies. */
  get bytes(): number {
    return (this.pixelWidth * this.pixelHeight * 4 * 4) / 3;
  }

  /** When it was drawn last, or unpacked for that. */
  get usedAt(): number {
    return Math.max(this._gcLastUsed, this.unpackedAt);
  }

  /** Whether this renderer can draw it: its card has the pixels, or can take them, or must do without for a while. */
  isReadyFor(renderer: number): boolean {
    const isHeld = Boolean(this._gpuData[renderer]) && !this.isEmpty;
    return this.bitmap !== undefined || isHeld || performance.now() < this.retryAt;
  }

  /** Brings the pixels back, off the main thread. */
  unpack(): void {
    const size = PackedPicture.isStretched ? asPowers({ width: this.pixelWidth, height: this.pixelHeight }) : {};
    this.unpacking ??= decode(this.file, size)
      .then((bitmap) => this.setBitmap(bitmap))
      .catch((error: unknown) => {
        if (!this.retryAt) lifecycle.report(error);
        this.retryAt = performance.now() + RETRY_PAUSE_MS;
      })
      .finally(() => {
        this.unpacking = undefined;
      });
  }

  /** Only the file stays. */
  pack(): void {
    this.bitmap?.close();
    this.bitmap = undefined;
    this.unload();
  }

  upload({ target, internalFormat, format, type }: GlTexture, gl: WebGL2RenderingContext): void {
    this.isEmpty = !this.bitmap;
    if (this.bitmap) gl.texImage2D(target, 0, internalFormat, format, type, this.bitmap);
    // A capture does not wait for its pictures.
    else gl.texImage2D(target, 0, internalFormat, 1, 1, 0, format, type, null);
    this.bitmap?.close();
    this.bitmap = undefined;
  }

  private setBitmap(bitmap: ImageBitmap): void {
    if (this.destroyed) {
      bitmap.close();
      return;
    }
    this.pack();
    this.bitmap = bitmap;
    this.unpackedAt = performance.now();
    PackedPicture.unpackedCount++;
  }

  override destroy(): void {
    PackedPicture.living.delete(this);
    this.pack();
    super.destroy();
  }
}

export const packedUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: PACKED },
  id: PACKED,
  upload(source: TextureSource, texture: GlTexture, gl: WebGL2RenderingContext): void {
    (source as PackedPicture).upload(texture, gl);
  },
};
