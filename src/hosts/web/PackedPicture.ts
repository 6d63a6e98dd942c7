import { ExtensionType, type GlTexture, TextureSource, type TextureSourceOptions } from 'pixi.js';
import { life } from '#engine/life';

const PACKED = 'packed-picture';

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
  private unpacking: Promise<void> | undefined;
  /** On the page's clock, like the renderer's own times. */
  private unpackedAt = performance.now();
  /** It was drawn without its pixels. */
  private isEmpty = false;

  private constructor(
    private readonly file: Blob,
    /** There until the card has taken it. */
    private bitmap: ImageBitmap | undefined,
    options: TextureSourceOptions,
  ) {
    super({ ...options, alphaMode: 'premultiplied-alpha' });
    this.uploadMethodId = PACKED;
    PackedPicture.living.add(this);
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

  /** Whether this renderer can draw it: its card has the pixels, or can take them. */
  isReadyFor(renderer: number): boolean {
    return this.bitmap !== undefined || (Boolean(this._gpuData[renderer]) && !this.isEmpty);
  }

  /** Brings the pixels back, off the main thread. */
  unpack(): void {
    this.unpacking ??= decode(this.file)
      .catch((error: unknown) => {
        // The game goes on without this picture.
        life.report(error);
        return createImageBitmap(new ImageData(1, 1));
      })
      .then((bitmap) => {
        this.unpacking = undefined;
        if (this.destroyed) {
          bitmap.close();
          return;
        }
        this.pack();
        this.bitmap = bitmap;
        this.unpackedAt = performance.now();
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
