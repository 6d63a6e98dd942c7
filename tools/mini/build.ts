import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, type Plugin } from 'vite';
import { RECORD } from '../content/catalogue';
import { type Publisher, publisher, readSettings } from '../publisher';
import { addProjectFiles } from './projectFiles';
import { createStartPicture } from './startPicture';

const ROOT = fileURLToPath(new URL('../../', import.meta.url));
const FOLDER = 'src/hosts/mini';
const START_PICTURE = 'start.jpg';

/**
 * The runtimes, by the name of their folder. `object` is the global object of the runtime. `platform` is the value of
 * `RUNTIME_PLATFORM`. `machine` is the file in host/machines that uses the runtime's API. `maxMB` is the largest package
 * that the runtime accepts, or undefined if its limit is not documented.
 */
export const RUNTIMES = {
  wechat: { object: 'wx', platform: 'WECHAT_GAME', machine: 'wechat', maxMB: 4 },
  qq: { object: 'qq', platform: 'WECHAT_GAME', machine: 'wechat', maxMB: undefined },
  douyin: { object: 'tt', platform: 'BYTEDANCE_MINI_GAME', machine: 'wechat', maxMB: 20 },
  huawei: { object: 'qg', platform: 'HUAWEI_QUICK_GAME', machine: 'web', maxMB: undefined },
  vivo: { object: 'qg', platform: 'VIVO_MINI_GAME', machine: 'vivo', maxMB: 4 },
  oppo: { object: 'qg', platform: 'OPPO_MINI_GAME', machine: 'web', maxMB: 30 },
} as const;

export type RuntimeName = keyof typeof RUNTIMES;

export interface MiniBuild extends Publisher {
  /** URL of the publisher's server, such as "https://game.example". */
  readonly server: string;
  /** Build record of a published game. By default, the game uses the local server. */
  readonly record?: string;
  readonly folder?: string;
}

/**
 * Result of a build. `modules` lists the source files in the script, so that tests can check which code it contains.
 */
export interface Built {
  readonly file: string;
  readonly code: string;
  readonly modules: readonly string[];
}

/**
 * Builds the single script that a mini game or quick game consists of, and the picture for its first scene. Adds the
 * files that the maker's tools expect beside them, if they are missing.
 */
export async function buildMini(name: RuntimeName, { server, record, folder, ...brought }: MiniBuild): Promise<Built> {
  const { object, platform } = RUNTIMES[name];
  const outDir = folder ?? join(ROOT, 'dist/mini', name);
  const result = await build({
    configFile: join(ROOT, 'vite.config.ts'),
    root: ROOT,
    publicDir: false,
    logLevel: 'error',
    // Comes before the publisher plugin of vite.config.ts, so that `brought` replaces the settings of the web page.
    plugins: [{ ...publisher(brought), enforce: 'pre' }, ownRuntime(name), noCodeFromText],
    define: {
      RUNTIME: object,
      RUNTIME_PLATFORM: JSON.stringify(platform),
      SERVER: JSON.stringify(server),
      START_PICTURE: JSON.stringify(START_PICTURE),
      BUILD_TEXTS: JSON.stringify({ ...buildTexts(), ...(record && { [RECORD]: record }) }),
    },
    build: {
      outDir,
      // Keeps the files that the studio has added, such as its icons and the settings of the maker's tools.
      emptyOutDir: false,
      lib: { entry: join(ROOT, FOLDER, 'host/main.ts'), formats: ['iife'], name: 'game', fileName: () => 'game.js' },
    },
  });
  const [first] = Array.isArray(result) ? result : [result];
  const files = first && 'output' in first ? first.output : [];
  const [chunk, ...more] = files.flatMap((file) => (file.type === 'chunk' ? [file] : []));
  if (!chunk || more.length)
    throw new Error(`The build for "${name}" must have one script, but has ${more.length + (chunk ? 1 : 0)}.`);
  await createStartPicture(join(outDir, START_PICTURE));
  addProjectFiles(name, outDir, readSettings(brought).appId);
  const modules = Object.keys(chunk.modules).map((module) => relative(ROOT, module));
  return { file: join(outDir, 'game.js'), code: chunk.code, modules };
}

/**
 * Returns the build record and both lists of bundles, by file name. The script contains them, because the server may
 * already have those of the next version.
 */
function buildTexts(): Readonly<Record<string, string>> {
  const folder = join(ROOT, 'dist/content/assets');
  const names = readdirSync(folder).filter((name) => name.endsWith('.txt'));
  return Object.fromEntries(names.map((name) => [name, readFileSync(join(folder, name), 'utf8')]));
}

/**
 * Vite plugin: replaces `new Function()` by an error, because mini games don't allow code that is created from text.
 */
const noCodeFromText: Plugin = {
  name: 'no-code-from-text',
  transform: (code) => {
    if (!code.includes('new Function(')) return undefined;
    const refusal = '(() => { throw new Error("Code from text is not allowed here."); })(';
    return { code: code.replaceAll('new Function(', refusal), map: null };
  },
};

/**
 * Finds the name of a feature in src/social. If this is the name of a runtime, the builds for other runtimes leave the
 * feature out.
 */
const OWN_FEATURES = /generated\/features\/social\/(\w+)\.ts$/;

function ownRuntime(name: RuntimeName): Plugin {
  return {
    name: 'own-runtime',
    resolveId(id) {
      if (id === 'virtual:runtime') return join(ROOT, FOLDER, name, 'everything.ts');
      return id === 'virtual:machine' ? join(ROOT, FOLDER, `host/machines/${RUNTIMES[name].machine}.ts`) : undefined;
    },
    load(id) {
      const owner = OWN_FEATURES.exec(id)?.[1] ?? name;
      return owner !== name && Object.hasOwn(RUNTIMES, owner) ? 'export {};' : undefined;
    },
  };
}
