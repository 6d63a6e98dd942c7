// Draws all cards of a group into one picture, to check new scenes:
//   npx tsx content/art/cards/show.ts 1310201 …
// Writes .screenshots/cards/<group>.png for each group. Without ids, writes all groups.
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { Cache } from '#tools/content/Cache';
import { Rasteriser } from '#tools/content/Rasteriser';
import { cardAtlases } from './atlases';

const root = fileURLToPath(new URL('../../../', import.meta.url));
const folder = `${root}.screenshots/cards`;
const COLUMNS = 3;
const GAP = 16;

const wanted = process.argv.slice(2);
const rasteriser = new Rasteriser(new Cache(`${root}.cache/content`));
mkdirSync(folder, { recursive: true });
for (const [path, { frames }] of Object.entries(cardAtlases)) {
  const group = /-cards\/(\d+)\//.exec(path)?.[1];
  if (!group || (wanted.length && !wanted.includes(group))) continue;
  const cards = await Promise.all(Object.values(frames).map((picture) => rasteriser.render(picture)));
  const [width, height] = [(cards[0]?.width ?? 0) + GAP, (cards[0]?.height ?? 0) + GAP];
  const rows = Math.ceil(cards.length / COLUMNS);
  const size = { width: width * COLUMNS + GAP, height: height * rows + GAP, channels: 3 as const };
  await sharp({ create: { ...size, background: '#FFF1DB' } })
    .composite(
      cards.map(({ png }, i) => ({
        input: png,
        left: GAP + (i % COLUMNS) * width,
        top: GAP + Math.floor(i / COLUMNS) * height,
      })),
    )
    .png()
    .toFile(`${folder}/${group}.png`);
  console.log(`.screenshots/cards/${group}.png`);
}
