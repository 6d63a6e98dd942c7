/*
 * Shows a sprite frame either as a plain PixiJS sprite or as a mesh of several rectangles, and
 * switches between them as the component changes. An update checks whether there is something to
 * draw and whether its page is loaded, then chooses between a pie, a plain rectangle, tiles and
 * stretched borders. The view is the mesh while there is one, so it must be read again after an
 * update.
 */
import { type Container, Mesh, type MeshGeometry, Sprite as PixiSprite, Texture } from 'pixi.js';
import type { FrameShape } from '#engine/assets/assets';
import { type Sprite, SpriteSize } from '#engine/components/Sprite';
import { Rect } from '#engine/math';
import { createPieQuads, createStretchedQuads, createTileQuads, type Quads } from '../quads';
import { textureOf } from '../textures';
import type { Picture } from './Picture';

/** Draws a sprite with one rectangle if possible. Borders, tiles and partly filled bars need several. */
export class SpritePicture implements Picture {
  private readonly plain = new PixiSprite(Texture.EMPTY);
  private mesh: Mesh<MeshGeometry> | undefined;
  private readonly redraw = (): void => {
    // A page may finish loading after the sprite is gone.
    if (this.sprite.isValid) this.sprite.redraw();
  };

  constructor(private readonly sprite: Sprite) {}

  get view(): Container {
    return this.mesh ?? this.plain;
  }

  update(): void {
    const { spriteFrame: frame, grey, color, additive, enabled } = this.sprite;
    const { fillX, fillY, fillRound } = this.sprite;
    const isEnabled = enabled && frame?.isValid && fillX > 0 && fillY > 0 && fillRound > 0;
    const isLoading = isEnabled && !frame.page.image && frame.page.fetch !== undefined;
    if (isLoading) frame.page.fetch?.(this.redraw);
    const canShow = isEnabled && !isLoading;
    if (canShow) this.place(frame.shape, textureOf(frame, grey));
    // Read only now, because placing may have replaced the view. Otherwise the settings below
    // would go to the old object.
    const { view } = this;
    view.visible = Boolean(canShow);
    view.tint = color;
    view.blendMode = additive ? 'add' : 'inherit';
  }

  destroy(): void {
    this.plain.destroy();
    this.destroyMesh();
  }

  private place(shape: FrameShape, texture: Texture): void {
    const { tiled, fillX, fillY, fillRound, node } = this.sprite;
    const bounds = this.sprite.sizeMode === SpriteSize.Trimmed ? untrimmed(shape, node.bounds) : node.bounds;
    // A partly filled circle comes first, so it ignores tiles, borders and the other two fill
    // values.
    if (fillRound < 1) {
      this.placeQuads(createPieQuads(bounds, fillRound), texture);
      return;
    }
    if (!tiled && fillX >= 1 && fillY >= 1 && !stretchesByBorders(shape, bounds)) {
      this.placePlain(shape, texture, bounds);
      return;
    }
    // The limits have y pointing down, the bounds have y pointing up. With y -50, height 100 and
    // fillY 0.25, they reach from 25 to 50, so the bar fills from below.
    const limits = {
      left: bounds.x,
      right: bounds.x + bounds.width * Math.min(1, fillX),
      top: -bounds.y - bounds.height * Math.min(1, fillY),
      bottom: -bounds.y,
    };
    this.placeQuads(
      tiled ? createTileQuads(shape, bounds, limits) : createStretchedQuads(shape, bounds, limits),
      texture,
    );
  }

  private placeQuads(quads: Quads, texture: Texture): void {
    // The buffers can be rewritten only if the number of rectangles is the same, with 8 position
    // numbers for each.
    if (this.mesh?.geometry.positions.length === quads.count * 8) quads.writeTo(this.mesh.geometry);
    else {
      this.destroyMesh();
      this.mesh = new Mesh({ geometry: quads.geometry(), texture });
    }
    this.mesh.texture = texture;
  }

  private placePlain(shape: FrameShape, texture: Texture, bounds: Rect): void {
    // Without a mesh, the view is the plain sprite again.
    this.destroyMesh();
    const { plain } = this;
    const [stretchX, stretchY] = [bounds.width / shape.fullWidth, bounds.height / shape.fullHeight];
    plain.texture = texture;
    plain.position.set(bounds.x + shape.trimX * stretchX, shape.trimY * stretchY - bounds.top);
    plain.scale.set(stretchX, stretchY);
  }

  private destroyMesh(): void {
    if (!this.mesh) return;
    const { geometry } = this.mesh;
    this.mesh.destroy();
    geometry.destroy(true);
    this.mesh = undefined;
  }
}

/** Returns the rectangle of the whole picture. `bounds` is the rectangle of its visible part. */
function untrimmed(shape: FrameShape, bounds: Rect): Rect {
  // If 80 of 100 pixels are stored after a trim of 10, and the visible part is 160 wide, the
  // factor is 2: the whole picture is 200 wide and starts 20 further left. Vertically the trim
  // below counts, because y is the lower edge.
  const [x, y] = [bounds.width / shape.width, bounds.height / shape.height];
  const below = shape.fullHeight - shape.trimY - shape.height;
  return new Rect(bounds.x - shape.trimX * x, bounds.y - below * y, shape.fullWidth * x, shape.fullHeight * y);
}

function stretchesByBorders({ slice, fullWidth, fullHeight, resolution }: FrameShape, bounds: Rect): boolean {
  if (!slice) return false;
  // Within half a pixel of its own size, a picture with borders looks the same as one plain
  // rectangle.
  return (
    Math.abs(bounds.width * resolution - fullWidth) > 0.5 || Math.abs(bounds.height * resolution - fullHeight) > 0.5
  );
}
