import type { Draft } from '#engine/prefab/builder';

const templates = import.meta.glob<{ readonly default: Draft }>([
  '../../../content/prefabs/**/*.ts',
  '!../../../content/prefabs/{kit,sample}/**',
]);
const folders = import.meta.glob<{ readonly default: Readonly<Record<string, unknown>> }>(
  '../../../content/files/**/*.mjs',
);

/** The template that the game loads by this path, from its source. */
export const templateOf = async (path: string): Promise<Draft | undefined> =>
  (await templates[`../../../content/prefabs/${path}.ts`]?.())?.default;

/** The same for what is written in a JSON file. */
export async function jsonOf(path: string): Promise<unknown> {
  const cut = path.lastIndexOf('/');
  const files = await folders[`../../../content/files/${path.slice(0, cut)}.mjs`]?.();
  return files?.default[path.slice(cut + 1)];
}
