import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { build, type Plugin } from 'vite';
import { type Publisher, publisher } from '../publisher';
import { createStartPicture } from './startPicture';

const ROOT = fileURLToPath(new URL('../../', import.meta.url));
const FOLDER = 'src/hosts/mini';
const START_PICTURE = 'start.jpg';

/**
 * The folder of each runtime, with the name of its object there, the name that the game knows it by, and the file of
 * host/machines that speaks to it.
 */
export const RUNTIMES = {
  wechat: { object: 'wx', platform: 'WECHAT_GAME', machine: 'wechat' },
  qq: { object: 'qq', platform: 'WECHAT_GAME', machine: 'wechat' },
  douyin: { object: 'tt', platform: 'BYTEDANCE_MINI_GAME', machine: 'wechat' },
  huawei: { object: 'qg', platform: 'HUAWEI_QUICK_GAME', machine: 'web' },
  vivo: { object: 'qg', platform: 'VIVO_MINI_GAME', machine: 'vivo' },
  oppo: { object: 'qg', platform: 'OPPO_MINI_GAME', machine: 'web' },
} as const;

export type RuntimeName = keyof typeof RUNTIMES;

export interface MiniBuild extends Publisher {
  /** Where the publisher's files and game server are: "https://...". */
  readonly server: string;
  readonly folder?: string;
}

/** The modules of a build are its proof of what it does not hold. */
export interface Built {
  readonly file: string;
  readonly code: string;
  readonly modules: readonly string[];
}

/** Makes the one script that such a runtime wants, and the picture that stands there until the game can draw its own. */
export async function buildMini(name: RuntimeName, { server, folder, ...brought }: MiniBuild): Promise<Built> {
  const { object, platform } = RUNTIMES[name];
  const outDir = folder ?? join(ROOT, 'dist/mini', name);
  const result = await build({
    configFile: join(ROOT, 'vite.config.ts'),
    root: ROOT,
    publicDir: false,
    logLevel: 'error',
    // The page's own has no say here.
    plugins: [{ ...publisher(brought), enforce: 'pre' }, ownRuntime(name), noCodeFromText],
    define: {
      RUNTIME: object,
      RUNTIME_PLATFORM: JSON.stringify(platform),
      SERVER: JSON.stringify(server),
      START_PICTURE: JSON.stringify(START_PICTURE),
    },
    build: {
      outDir,
      emptyOutDir: true,
      lib: { entry: join(ROOT, FOLDER, 'host/main.ts'), formats: ['iife'], name: 'game', fileName: () => 'game.js' },
    },
  });
  const [first] = Array.isArray(result) ? result : [result];
  const files = first && 'output' in first ? first.output : [];
  const [chunk, ...more] = files.flatMap((file) => (file.type === 'chunk' ? [file] : []));
  if (!chunk || more.length) throw new Error(`The build for "${name}" came in ${more.length + 1} scripts.`);
  await createStartPicture(join(outDir, START_PICTURE));
  const modules = Object.keys(chunk.modules).map((module) => relative(ROOT, module));
  return { file: join(outDir, 'game.js'), code: chunk.code, modules };
}

/** Such runtimes refuse a game that could make code from text. The libraries try it, and have another way. */
const noCodeFromText: Plugin = {
  name: 'no-code-from-text',
  transform: (code) => {
    if (!code.includes('new Function(')) return undefined;
    const refusal = '(() => { throw new Error("Code from text is not allowed here."); })(';
    return { code: code.replaceAll('new Function(', refusal), map: null };
  },
};

/** What only one runtime offers around the game lies in a folder of its name. */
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
