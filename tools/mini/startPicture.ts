import sharp from 'sharp';
import { startPictures } from '../loadingPictures';

/** Sizes and positions in design units, rounded from those in index.html. */
const SCENE = { width: 1017, height: 1707 } as const;
const TITLE = { width: 658, left: -339, top: -510 } as const;

/**
 * Draws the background and the title of the loading screen into one JPEG file, because every phone can show this
 * format.
 */
export async function createStartPicture(file: string): Promise<void> {
  const folder = startPictures();
  const title = await sharp(`${folder}word_mark.webp`).resize({ width: TITLE.width }).toBuffer();
  const left = Math.round(SCENE.width / 2) + TITLE.left;
  const top = Math.round(SCENE.height / 2) + TITLE.top;
  const scene = sharp(`${folder}scene_bg.webp`).resize({ ...SCENE, fit: 'fill' });
  await scene
    .composite([{ input: title, left, top }])
    .jpeg({ quality: 80, mozjpeg: true })
    .toFile(file);
}
