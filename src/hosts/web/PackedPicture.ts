import { ExtensionType, type GlTexture, type TextureSource } from 'pixi.js';

export const PACKED = 'packed-picture';

interface OnCard {
  readonly gl: WebGL2RenderingContext;
  readonly texture: WebGLTexture;
}

interface Part {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Firefox up to 97 takes no wishes; it multiplies by itself. */
const unpack = (file: Blob): Promise<ImageBitmap> =>
  createImageBitmap(file, { premultiplyAlpha: 'premultiply' }).catch((error: unknown) => {
    if (error instanceof TypeError) return createImageBitmap(file);
    throw error;
  });

/**
 * A picture file whose pixels only the graphics card keeps: beside them they would take the same memory once more. The
 * file itself stays, a tenth of that, for a card that forgets.
 */
export class PackedPicture {
  private static readonly living = new Set<PackedPicture>();
  readonly width: number;
  readonly height: number;
  private onCard: OnCard | undefined;

  private constructor(
    private readonly file: Blob,
    /** There until the card has taken it. */
    private bitmap: ImageBitmap | undefined,
  ) {
    this.width = bitmap?.width ?? 1;
    this.height = bitmap?.height ?? 1;
    PackedPicture.living.add(this);
  }

  static async open(file: Blob): Promise<PackedPicture> {
    return new PackedPicture(file, await unpack(file));
  }

  /** Before the first frame on a card that has forgotten everything. */
  static async unpackAll(): Promise<void> {
    await Promise.all([...PackedPicture.living].map((picture) => picture.unpackAgain()));
  }

  upload({ target, internalFormat, format, type, texture }: GlTexture, gl: WebGL2RenderingContext): void {
    if (!this.bitmap) return;
    gl.texImage2D(target, 0, internalFormat, format, type, this.bitmap);
    this.bitmap.close();
    this.bitmap = undefined;
    this.onCard = { gl, texture };
  }

  /** Paints a part of it at the left top of a place. */
  paint(context: CanvasRenderingContext2D, { x, y, width, height }: Part, left: number, top: number): void {
    if (this.bitmap) context.drawImage(this.bitmap, x, y, width, height, left, top, width, height);
    else if (this.onCard) context.putImageData(read(this.onCard, { x, y, width, height }), left, top);
  }

  free(): void {
    PackedPicture.living.delete(this);
    this.bitmap?.close();
    this.bitmap = undefined;
    this.onCard = undefined;
  }

  private async unpackAgain(): Promise<void> {
    this.onCard = undefined;
    if (this.bitmap) return;
    const bitmap = await unpack(this.file);
    if (this.bitmap || !PackedPicture.living.has(this)) bitmap.close();
    else this.bitmap = bitmap;
  }
}

/** On the card colours are multiplied by their alpha, on a canvas they are not. */
function read({ gl, texture }: OnCard, { x, y, width, height }: Part): ImageData {
  const former = gl.getParameter(gl.FRAMEBUFFER_BINDING) as WebGLFramebuffer | null;
  const frame = gl.createFramebuffer();
  gl.bindFramebuffer(gl.FRAMEBUFFER, frame);
  gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, texture, 0);
  const pixels = new Uint8Array(width * height * 4);
  gl.readPixels(x, y, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  gl.bindFramebuffer(gl.FRAMEBUFFER, former);
  gl.deleteFramebuffer(frame);
  const image = new ImageData(width, height);
  for (let i = 0; i < pixels.length; i += 4) {
    const alpha = pixels[i + 3] ?? 0;
    for (let channel = 0; channel < 3; channel++) image.data[i + channel] = ((pixels[i + channel] ?? 0) * 255) / alpha;
    image.data[i + 3] = alpha;
  }
  return image;
}

export const packedUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: PACKED },
  id: PACKED,
  upload(source: TextureSource, texture: GlTexture, gl: WebGL2RenderingContext): void {
    (source.resource as PackedPicture).upload(texture, gl);
  },
};
