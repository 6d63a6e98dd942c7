import { ExtensionType, type GlTexture, TextureSource, type TextureSourceOptions } from 'pixi.js';
import { lifecycle } from '#engine/life';

const PACKED = 'packed-picture';

/** Milliseconds that the game goes on without a picture that could not be unpacked, until it tries again. */
const REST = 3000;

/** Firefox up to 97 takes no wishes; it multiplies by itself. */
const decode = (file: Blob): Promise<ImageBitmap> =>
  createImageBitmap(file, { premultiplyAlpha: 'premultiply' }).catch((error: unknown) => {
    if (error instanceof TypeError) return createImageBitmap(file);
    throw error;
  });

/**
 * A picture file whose pixels only the graphics card keeps: beside them they would take the same memory once more. The
 * file itself stays, a tenth of that, for a card that has forgotten them or had to make room.
 */
export class PackedPicture extends TextureSource {
  static readonly living = new Set<PackedPicture>();
  /** How often one has got its pixels. */
  static unpacked = 0;
  private unpacking: Promise<void> | undefined;
  /** On the page's clock, like the renderer's own times. */
  private unpackedAt = performance.now();
  /** It was drawn without its pixels. */
  private isEmpty = false;
  /** On the page's clock: until then the game does without it. */
  private restsUntil = 0;

  private constructor(
    private readonly file: Blob,
    /** There until the card has taken it. */
    private bitmap: ImageBitmap | undefined,
    options: TextureSourceOptions,
  ) {
    super({ ...options, alphaMode: 'premultiplied-alpha' });
    this.uploadMethodId = PACKED;
    PackedPicture.living.add(this);
    PackedPicture.unpacked++;
  }

  static async open(file: Blob, options: TextureSourceOptions): Promise<PackedPicture> {
    const bitmap = await decode(file);
    const { width, height } = bitmap;
    return new PackedPicture(file, bitmap, { ...options, width, height });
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
    return this.bitmap !== undefined || isHeld || performance.now() < this.restsUntil;
  }

  /** Brings the pixels back, off the main thread. */
  unpack(): void {
    this.unpacking ??= decode(this.file)
      .then((bitmap) => this.take(bitmap))
      .catch((error: unknown) => {
        if (!this.restsUntil) lifecycle.report(error);
        this.restsUntil = performance.now() + REST;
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

  private take(bitmap: ImageBitmap): void {
    if (this.destroyed) {
      bitmap.close();
      return;
    }
    this.pack();
    this.bitmap = bitmap;
    this.unpackedAt = performance.now();
    PackedPicture.unpacked++;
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
