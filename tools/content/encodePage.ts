import sharp, { type OverlayOptions } from 'sharp';

/** Width and height in pixels of the blocks that WebP compresses. */
const BLOCK = 16;
const MIN_VISIBLE_ALPHA = 16;
/** Difference between the quality settings of WebP and AVIF. With it, both look about the same. */
const AVIF_QUALITY_DIFFERENCE = 21;

/** An atlas page in two formats. Browsers that can't show AVIF load the WebP file. */
export interface PageFiles {
  readonly avif: Buffer;
  readonly webp: Buffer;
}

/** Draws pictures onto an atlas page, and compresses the page as AVIF and as WebP. */
export async function encodePage(
  width: number,
  height: number,
  pictures: OverlayOptions[],
  quality = 76,
): Promise<PageFiles> {
  const empty = { width, height, channels: 4 as const, background: '#00000000' };
  const { data, info } = await sharp({ create: empty }).composite(pictures).raw().toBuffer({ resolveWithObject: true });
  smoothInvisiblePixels(data, width, height);
  const page = sharp(data, { raw: info });
  const [avif, webp] = await Promise.all([
    page
      .clone()
      .avif({ quality: quality - AVIF_QUALITY_DIFFERENCE, chromaSubsampling: '4:2:0', effort: 1 })
      .toBuffer(),
    page.clone().webp({ quality, alphaQuality: 75, smartSubsample: true, effort: 5, exact: true }).toBuffer(),
  ]);
  return { avif, webp };
}

/** Gives invisible pixels the average colour of their block. Otherwise invisible edges would make the file larger. */
function smoothInvisiblePixels(data: Buffer, width: number, height: number): void {
  for (let top = 0; top < height; top += BLOCK) {
    for (let left = 0; left < width; left += BLOCK) {
      const [right, bottom] = [Math.min(width, left + BLOCK), Math.min(height, top + BLOCK)];
      const invisible: number[] = [];
      let [red, green, blue, weight] = [0, 0, 0, 0];
      for (let y = top; y < bottom; y++) {
        for (let at = (y * width + left) * 4; at < (y * width + right) * 4; at += 4) {
          const alpha = data[at + 3] ?? 0;
          red += (data[at] ?? 0) * alpha;
          green += (data[at + 1] ?? 0) * alpha;
          blue += (data[at + 2] ?? 0) * alpha;
          weight += alpha;
          if (alpha < MIN_VISIBLE_ALPHA) invisible.push(at);
        }
      }
      for (const at of invisible) {
        data[at] = red / (weight || 1);
        data[at + 1] = green / (weight || 1);
        data[at + 2] = blue / (weight || 1);
      }
    }
  }
}
