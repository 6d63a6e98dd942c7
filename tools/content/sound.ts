// `npm run sound NAME ...` renders these sounds, writes them to .cache/sounds, and prints their length and loudness.
import { mkdir, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { soundNames } from './soundRecipes';
import { renderSound } from './soundWorker';

const wanted = process.argv.slice(2);
const folder = fileURLToPath(new URL('../../.cache/sounds', import.meta.url));
const names = (await soundNames()).filter(({ name }) => wanted.includes(name));
if (!wanted.length || names.length < wanted.length) {
  const unknown = wanted.filter((each) => !names.some(({ name }) => name === each));
  console.error(unknown.length ? `There is no sound ${unknown.join(', ')}.` : 'usage: npm run sound NAME ...');
  process.exit(1);
}
await mkdir(folder, { recursive: true });
console.log(`${'name'.padEnd(24)}seconds    peak    LUFS  target   bytes`);
for (const { family, source } of names) {
  const { file, seconds, peak, lufs, wanted: loud } = await renderSound({ family, name: source });
  await writeFile(join(folder, `${source.toLowerCase()}.mp3`), file);
  const numbers = [seconds.toFixed(2), peak.toFixed(2), lufs.toFixed(1), loud, file.length];
  console.log(source.padEnd(23) + numbers.map((number) => String(number).padStart(8)).join(''));
}
