import type { NodeDraft } from '#engine/prefab/builder';
import { i18nManager, Language } from '#framework/texts/i18nManager';

const templates = import.meta.glob<{ readonly default: unknown }>([
  '../../../content/prefabs/**/*.ts',
  '!../../../content/prefabs/{kit,sample}/**',
]);
const folders = import.meta.glob<{ readonly default: Readonly<Record<string, unknown>> }>(
  '../../../content/files/**/*.mjs',
);

/** Returns the source of the prefab with this path. Prefabs of the same folder can share the file `rows.ts`. */
export async function templateOf(path: string): Promise<NodeDraft | undefined> {
  const prefabFile = await templates[`../../../content/prefabs/${path}.ts`]?.();
  if (prefabFile) return prefabFile.default as NodeDraft;
  const lastSlash = path.lastIndexOf('/');
  const rows = await templates[`../../../content/prefabs/${path.slice(0, lastSlash)}/rows.ts`]?.();
  return (rows?.default as Readonly<Record<string, NodeDraft>> | undefined)?.[path.slice(lastSlash + 1)];
}

/**
 * Returns the content of a JSON asset that is described in content/files. undefined if there is none with this path.
 */
export async function jsonOf(path: string): Promise<unknown> {
  const lastSlash = path.lastIndexOf('/');
  const files = await folders[`../../../content/files/${path.slice(0, lastSlash)}.mjs`]?.();
  return files?.default[path.slice(lastSlash + 1)];
}

/** Loads the Chinese texts. Without them, labels show the keys of texts. */
export const loadTexts = (): Promise<void> =>
  i18nManager.setupLanguage(Language.zh, async () => ({
    json: (await import('../../../content/texts/zh.json')).default,
  }));
