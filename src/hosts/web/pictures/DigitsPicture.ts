/*
 * Draws a label as textured rectangles cut from the pages of a bitmap font, with one mesh for each
 * texture page. An update lays the letters out into one list of rectangles per page, empties the
 * meshes of pages that the text no longer uses, and then writes each list into the mesh of its
 * page or builds a larger one. Meshes are kept between updates but belong to one font, so a change
 * of font destroys them first.
 */
import { Container, Mesh, type MeshGeometry, Texture, type TextureSource } from 'pixi.js';
import type { TexturePage } from '#engine/assets/assets';
import type { StoredFont } from '#engine/assets/formats';
import type { Label } from '#engine/components/Label';
import { Quads } from '../quads';
import type { Picture } from './Picture';
import { aligned, blockCorner } from './TextSprite';

/** Data that the renderer needs to draw a bitmap font. */
export interface Letters {
  readonly font: StoredFont;
  readonly pages: readonly TexturePage[];
}

/** Space is reserved for multiples of this many letters, so that "9" can become "10" without a new mesh. */
const SPARE_LETTERS = 4;

/** Draws a label with a bitmap font. */
export class DigitsPicture implements Picture {
  readonly view = new Container();
  /** Meshes of the letters, by the number of their texture page. */
  private readonly meshes = new Map<number, Mesh<MeshGeometry>>();
  private shownFont: unknown;

  constructor(private readonly label: Label) {}

  update(): void {
    const { label, view } = this;
    const letters = label.bitmapFont?.data as Letters | undefined;
    view.visible = label.enabled && letters !== undefined;
    if (!view.visible || !letters) return;
    if (this.shownFont !== letters) this.clear();
    this.shownFont = letters;
    const pages = this.layOutLetters(letters);
    // A mesh without letters stays in the map for later use. Its rectangles must become empty, or
    // the old letters would remain visible.
    for (const [page, mesh] of this.meshes) if (!pages.has(page)) new Quads().fillLike(mesh.geometry);
    for (const [page, quads] of pages) this.show(letters, page, quads);
    for (const mesh of this.meshes.values()) mesh.tint = letters.font.tinted ? label.color : 0xffffff;
  }

  destroy(): void {
    this.clear();
    this.view.destroy();
  }

  /** Returns the rectangles of the letters by texture page, in the coordinates of the node's container. */
  private layOutLetters({ font, pages }: Letters): Map<number, Quads> {
    const { label } = this;
    const { layout } = label;
    const ratio = layout.fontSize / font.size;
    const corner = blockCorner(label, layout);
    const quadsByPage = new Map<number, Quads>();
    layout.lines.forEach((line, row) => {
      let letterX = corner.x + aligned(layout.width, line.width, label.horizontalAlign);
      const top = corner.y + row * layout.lineHeight + (layout.lineHeight - font.lineHeight * ratio) / 2;
      for (const character of line.text) {
        const letter = font.letters[character];
        // A character that the font lacks takes no space, not even the letter spacing. A letter
        // without a frame draws nothing but still moves the next one on.
        if (!letter) continue;
        const { frame, at = [0, 0], advance } = letter;
        const pageNumber = frame?.page ?? 0;
        const page = pages[pageNumber];
        if (frame && page) {
          const [x, y, width, height] = frame.rect;
          // Frames are measured in pixels of the page, offsets and advances are not. With a ratio
          // of 0.5 and a resolution of 2, a frame 60 pixels wide becomes 15 units wide.
          const scale = ratio / (font.pages[pageNumber]?.resolution ?? 1);
          const [left, up] = [letterX + at[0] * ratio, top + at[1] * ratio];
          const quads = quadsByPage.get(pageNumber) ?? new Quads();
          quadsByPage.set(pageNumber, quads);
          const box = { left, top: up, right: left + width * scale, bottom: up + height * scale };
          const part = {
            left: x / page.width,
            top: y / page.height,
            right: (x + width) / page.width,
            bottom: (y + height) / page.height,
          };
          quads.add(box, part);
        }
        letterX += advance * ratio + label.letterSpacing;
      }
    });
    return quadsByPage;
  }

  private show({ pages }: Letters, page: number, quads: Quads): void {
    const mesh = this.meshes.get(page);
    // A rectangle has 8 position numbers. A mesh for 8 letters holds 64, so 5 letters (40) fit and
    // leave three empty rectangles, but 9 letters (72) need a new mesh.
    if (mesh && mesh.geometry.positions.length >= quads.count * 8) {
      quads.fillLike(mesh.geometry);
      return;
    }
    this.destroyMesh(mesh);
    quads.fillTo(Math.ceil(quads.count / SPARE_LETTERS) * SPARE_LETTERS);
    const texture = new Texture({ source: pages[page]?.image as TextureSource });
    const newMesh = new Mesh({ geometry: quads.geometry(), texture });
    this.meshes.set(page, newMesh);
    this.view.addChild(newMesh);
  }

  private clear(): void {
    for (const mesh of this.meshes.values()) this.destroyMesh(mesh);
    this.meshes.clear();
  }

  private destroyMesh(mesh: Mesh<MeshGeometry> | undefined): void {
    if (!mesh) return;
    // Both are read first, because a destroyed mesh drops its references to them. The texture's
    // source is kept, since it is the image of the font's page and other textures may use it.
    const { geometry, texture } = mesh;
    mesh.destroy();
    geometry.destroy(true);
    texture.destroy(false);
  }
}
