import { readdir } from 'node:fs/promises';

const FAMILIES = new URL('../../content/sound/families/', import.meta.url);

export interface Recipe {
  /** Name of another sound whose file this sound uses. */
  readonly as?: string;
  readonly build: () => Float32Array | readonly unknown[];
  readonly loud: number;
  readonly loop?: number | boolean;
}

export interface SoundName {
  readonly name: string;
  readonly family: string;
  /** Name of the sound whose file is used. */
  readonly source: string;
  /** True for sounds of special moments. The music becomes quieter while they are playing. */
  readonly isFanfare: boolean;
}

/** A sound with at least this loudness (in LUFS) counts as a fanfare. */
const FANFARE_LOUDNESS = -15;

export async function recipesOf(family: string): Promise<{ readonly [name: string]: Recipe }> {
  return (await import(new URL(`${family}.mjs`, FAMILIES).href)).default;
}

export async function soundNames(): Promise<readonly SoundName[]> {
  const files = (await readdir(FAMILIES)).filter((file) => file.endsWith('.mjs')).sort();
  const all = await Promise.all(
    files.map(async (file) => {
      const family = file.slice(0, -4);
      const recipes = Object.entries(await recipesOf(family));
      return recipes.map(([name, { as: source = name, loud }]) => {
        return { name, family, source, isFanfare: loud >= FANFARE_LOUDNESS };
      });
    }),
  );
  const names = all.flat();
  for (const { name, family, source } of names) {
    if (names.filter((each) => each.name === name).length > 1) throw new Error(`Two sounds are called ${name}.`);
    if (!names.some((each) => each.name === source && each.family === family)) {
      throw new Error(
        `content/sound/families/${family}.mjs: ${name} uses the file of ${source}, which does not exist.`,
      );
    }
  }
  return names;
}

/** Folders of the sound families that are not in gameassets/-audio. */
const FOLDERS: { readonly [family: string]: string } = { story: 'remote/-story/audio', puzzle: 'remote/-audio/puzzle' };

export const soundPath = ({ family, source }: SoundName): string =>
  `${FOLDERS[family] ?? `gameassets/-audio/${family}`}/${source.toLowerCase()}`;

/** Returns the code of src/framework/generated/AudioPath.ts, which contains the path of each sound. */
export function audioPathSource(names: readonly SoundName[]): string {
  const lines = [...names]
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .map((each) => `  ${each.name}: '${soundPath(each)}',`);
  const fanfares = names.filter(({ isFanfare }) => isFanfare).map(({ name }) => `  AudioPath.${name},`);
  return `// Written by \`npm run content\` from content/sound.
export const AudioPath = {
${lines.join('\n')}
} as const;

/** Sounds of special moments. The music becomes quieter while they are playing. */
export const FANFARES: ReadonlySet<string> = new Set([
${fanfares.sort().join('\n')}
]);
`;
}
