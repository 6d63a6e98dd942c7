import { ExtensionType, type GlTexture, TextureSource, type TextureSourceOptions } from 'pixi.js';
import { lifecycle } from '#engine/lifecycle';
import type { Size } from '#engine/math';

const PACKED = 'packed-picture';

/**
 * Shortest time between a failed decoding and the next attempt. Until then, the game may be drawn without this picture.
 */
const RETRY_PAUSE_MS = 3000;

/** Longest time for which the game stands still to decode a picture. Then it is drawn without this picture. */
const MAX_STANDSTILL_MS = 3000;

/** True if the browser can create bitmaps. Safari cannot up to version 14. */
export const hasBitmaps = 'createImageBitmap' in globalThis;

/** The decoded pixels of a picture. */
export interface Pixels {
  readonly image: ImageBitmap | HTMLImageElement;
  /** Frees the memory of `image`. */
  readonly free: () => void;
}

/** Decodes a picture. Bitmaps can be scaled. */
type Decode = (size?: ImageBitmapOptions) => Promise<Pixels>;

/**
 * Creates a bitmap with premultiplied colours. Firefox up to version 97 accepts no options, but premultiplies by
 * default.
 */
const decodeBitmap = (source: Blob | ImageBitmap, size?: ImageBitmapOptions): Promise<ImageBitmap> =>
  createImageBitmap(source, { premultiplyAlpha: 'premultiply', ...size }).catch((error: unknown) => {
    if (error instanceof TypeError) return createImageBitmap(source);
    throw error;
  });

/** Decodes a file without bitmaps. The colours are premultiplied when the image is uploaded. */
async function decodeImage(file: Blob): Promise<Pixels> {
  const image = new Image();
  const address = URL.createObjectURL(file);
  image.src = address;
  await image.decode().finally(() => URL.revokeObjectURL(address));
  return { image, free() {} };
}

const pixelsOf = (image: ImageBitmap): Pixels => ({ image, free: () => image.close() });

const decodeFile = (file: Blob, size?: ImageBitmapOptions): Promise<Pixels> =>
  hasBitmaps ? decodeBitmap(file, size).then(pixelsOf) : decodeImage(file);

const nearestPower = (size: number): number => 2 ** Math.round(Math.log2(size));

/** Options that scale the sides of a bitmap to the nearest powers of two. */
const asPowers = ({ width, height }: Size): ImageBitmapOptions => ({
  resizeWidth: nearestPower(width),
  resizeHeight: nearestPower(height),
  resizeQuality: 'medium',
});

/**
 * A picture that keeps its pixels only on the graphics card after the upload. They can be decoded again from the
 * picture's file.
 */
export class PackedPicture extends TextureSource {
  static readonly instances = new Set<PackedPicture>();
  /** True if pictures are scaled to powers of two, because WebGL 1 makes mipmaps only for such pictures. */
  static isStretched = false;
  /** How often pixels were decoded since the start. */
  static unpackedCount = 0;
  /**
   * Time at which a new frame is needed to retry a failed decoding, even if nothing has changed. In milliseconds of
   * `performance.now()`.
   */
  static redrawAt = Number.POSITIVE_INFINITY;
  private unpacking: Promise<void> | undefined;
  /**
   * While the pixels are being decoded, the game may be drawn without this picture from this time on. In milliseconds
   * of `performance.now()`.
   */
  private patienceEnd = 0;
  /** Time of the last decoding, in milliseconds of `performance.now()`. */
  private unpackedAt = performance.now();
  /** True if the last upload was without pixels. */
  private isEmpty = false;
  /**
   * Until this time, the game may be drawn without this picture, because decoding has failed. In milliseconds of
   * `performance.now()`. 0 if the last decoding has not failed.
   */
  private retryAt = 0;

  private constructor(
    private readonly decode: Decode,
    /** The decoded pixels. undefined after they were uploaded or removed. */
    private pixels: Pixels | undefined,
    options: TextureSourceOptions,
  ) {
    super(options);
    this.uploadMethodId = PACKED;
    // Checks the size of the image, because the image may have been scaled. `width` and `height` are those of the file.
    if (pixels) {
      const { width, height } = pixels.image;
      this.isPowerOfTwo = [width, height].every((size) => size === nearestPower(size));
    }
    PackedPicture.instances.add(this);
    PackedPicture.unpackedCount++;
  }

  static async open(file: Blob, options: TextureSourceOptions): Promise<PackedPicture> {
    const decode: Decode = (size) => decodeFile(file, size);
    const alphaMode = hasBitmaps ? 'premultiplied-alpha' : 'premultiply-alpha-on-upload';
    const pixels = await decode();
    const { width, height } = pixels.image;
    const size = { width, height };
    if (!PackedPicture.isStretched) return new PackedPicture(decode, pixels, { ...options, alphaMode, ...size });
    const stretched = await decodeBitmap(pixels.image as ImageBitmap, asPowers(size));
    pixels.free();
    return new PackedPicture(decode, pixelsOf(stretched), { ...options, alphaMode, ...size });
  }

  /** For runtimes that load pictures only as images. Calls `load` each time the pixels are needed. */
  static async load(load: () => Promise<Pixels>, options: TextureSourceOptions): Promise<PackedPicture> {
    const pixels = await load();
    const { width, height } = pixels.image;
    return new PackedPicture(load, pixels, { ...options, alphaMode: 'premultiply-alpha-on-upload', width, height });
  }

  /** Estimated memory on the graphics card in bytes, including mipmaps. */
  get bytes(): number {
    return (this.pixelWidth * this.pixelHeight * 4 * 4) / 3;
  }

  /** Time at which the picture was last drawn or decoded. */
  get usedAt(): number {
    return Math.max(this._gcLastUsed, this.unpackedAt);
  }

  /**
   * True if the renderer with this id can draw a frame with this picture now: the pixels are decoded or on the graphics
   * card, or the picture may be left out because decoding has failed or takes too long.
   */
  isReadyFor(renderer: number): boolean {
    const isUploaded = Boolean(this._gpuData[renderer]) && !this.isEmpty;
    const now = performance.now();
    const isLeftOut = now < this.retryAt || (this.unpacking !== undefined && now >= this.patienceEnd);
    return this.pixels !== undefined || isUploaded || isLeftOut;
  }

  /** Starts to decode the pixels again. */
  unpack(): void {
    if (this.unpacking) return;
    // After a failure, the game is already drawn without this picture, and does not stand still again.
    this.patienceEnd = performance.now() + (this.retryAt ? 0 : MAX_STANDSTILL_MS);
    const size = PackedPicture.isStretched ? asPowers({ width: this.pixelWidth, height: this.pixelHeight }) : {};
    this.unpacking = this.decode(size)
      .then((pixels) => this.setPixels(pixels))
      .catch((error: unknown) => {
        if (!this.retryAt) lifecycle.report(error);
        this.retryAt = performance.now() + RETRY_PAUSE_MS;
        PackedPicture.redrawAt = this.retryAt;
      })
      .finally(() => {
        this.unpacking = undefined;
      });
  }

  /** Removes the pixels. Only the file stays in memory. */
  pack(): void {
    this.pixels?.free();
    this.pixels = undefined;
    this.unload();
  }

  upload({ target, internalFormat, format, type }: GlTexture, gl: WebGL2RenderingContext): void {
    this.isEmpty = !this.pixels;
    if (this.pixels) gl.texImage2D(target, 0, internalFormat, format, type, this.pixels.image);
    // Uploads an empty texture if there are no pixels, for example after decoding has failed.
    else gl.texImage2D(target, 0, internalFormat, 1, 1, 0, format, type, null);
    this.pixels?.free();
    this.pixels = undefined;
  }

  private setPixels(pixels: Pixels): void {
    if (this.destroyed) {
      pixels.free();
      return;
    }
    this.pack();
    this.pixels = pixels;
    this.unpackedAt = performance.now();
    this.retryAt = 0;
    PackedPicture.redrawAt = this.unpackedAt;
    PackedPicture.unpackedCount++;
  }

  override destroy(): void {
    PackedPicture.instances.delete(this);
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
