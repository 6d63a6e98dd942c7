import type { Bundles } from './Bundles';
import { type Cache, codeOf } from './Cache';
import { SoundRenderer } from './SoundRenderer';
import { type SoundName, soundPath } from './soundRecipes';

/** Adds the sounds to their bundles. Renders only the sounds that are not in the cache. */
export async function buildSounds(names: readonly SoundName[], bundles: Bundles, cache: Cache): Promise<void> {
  const studio = new SoundRenderer();
  const codes = new Map<string, Promise<string>>();
  const codeFor = (family: string): Promise<string> => {
    const code =
      codes.get(family) ??
      codeOf(
        import.meta.url,
        'mp3.ts',
        ...['synth', 'phrases', `families/${family}`].map((file) => `../../content/sound/${file}.mjs`),
      );
    codes.set(family, code);
    return code;
  };
  // Starts with music, because it takes the longest. So all cores finish at about the same time.
  const music = ({ family }: SoundName): number => (family === 'music' ? 0 : 1);
  const ordered = [...names].sort((a, b) => music(a) - music(b));
  try {
    await Promise.all(
      ordered.map(async (sound) => {
        const { name, family, source } = sound;
        if (name !== source) return;
        const path = soundPath(sound);
        if (!bundles.isWantedPath(path)) return bundles.addPlaceholder('audio', path);
        const files = await cache.files('sounds', [await codeFor(family), name], async () => {
          const { file, seconds } = await studio.render({ family, name });
          return { 'sound.mp3': Buffer.from(file), seconds: Buffer.from(String(seconds)) };
        });
        const { 'sound.mp3': content, seconds } = files;
        if (!content || !seconds) throw new Error(`The cached sound ${name} is damaged. Delete .cache/content.`);
        const { file, size } = bundles.file(path, `${name.toLowerCase()}.mp3`, content);
        bundles.add('audio', path, { file, size, duration: Number(seconds.toString()) });
      }),
    );
  } finally {
    studio.close();
  }
}
