import sharp, { type OverlayOptions } from 'sharp';

/** How far colours go on below the transparent surroundings, so that compression leaves no dark rim. */
const RIM = 4;

/** Composes the pictures of a page and compresses it. */
export async function encodePage(width: number, height: number, pictures: OverlayOptions[], quality = 76) {
  const empty = { width, height, channels: 4 as const, background: '#00000000' };
  const { data, info } = await sharp({ create: empty }).composite(pictures).raw().toBuffer({ resolveWithObject: true });
  spreadColours(data, width, height);
  return sharp(data, { raw: info })
    .webp({ quality, alphaQuality: 80, smartSubsample: true, effort: 5, exact: true })
    .toBuffer();
}

/** Gives transparent pixels near a picture the colour of their neighbours, ring by ring. */
function spreadColours(data: Buffer, width: number, height: number): void {
  const count = width * height;
  const known = new Uint8Array(count);
  for (let i = 0; i < count; i++) known[i] = data[i * 4 + 3] ? 1 : 0;
  // Pages have an empty border where it matters, so neighbours may wrap around the edge.
  const steps = [-1, 1, -width, width];
  const unknownAround = (i: number, ring: Set<number>): void => {
    for (const step of steps) if (known[i + step] === 0) ring.add(i + step);
  };
  let ring = new Set<number>();
  for (let i = 0; i < count; i++) {
    if (known[i] && !(known[i - 1] && known[i + 1] && known[i - width] && known[i + width])) unknownAround(i, ring);
  }
  for (let pass = 0; pass < RIM; pass++) {
    for (const i of ring) {
      const near = steps.filter((step) => known[i + step] === 1);
      for (let channel = 0; channel < 3; channel++) {
        let sum = 0;
        for (const step of near) sum += data[(i + step) * 4 + channel] ?? 0;
        data[i * 4 + channel] = sum / near.length;
      }
    }
    const next = new Set<number>();
    for (const i of ring) known[i] = 1;
    for (const i of ring) unknownAround(i, next);
    ring = next;
  }
}
