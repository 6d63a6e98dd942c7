import { type ChildProcess, fork, spawn } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { availableParallelism, constants, setPriority } from 'node:os';
import { extname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import type { Plugin } from 'vite';
import { NOT_BUILT_YET } from './content/Bundles';
import { builtTags, isComplete } from './content/catalogue';

export const isContentComplete = (): boolean => isComplete(CONTENT);

const ROOT = fileURLToPath(new URL('../', import.meta.url));
const CONTENT = join(ROOT, 'dist/content');
const PLACEHOLDER_URL = new RegExp(`^(/.+)/(\\w+)_${NOT_BUILT_YET}/(.+)$`);
/** Milliseconds between two checks whether a bundle is built. */
const POLL_INTERVAL_MS = 300;
const TYPES: Readonly<Record<string, string>> = {
  '.json': 'application/json',
  '.webp': 'image/webp',
  '.avif': 'image/avif',
  '.mp3': 'audio/mpeg',
};

let building: Promise<void> | undefined;
/** Process that builds requested bundles before all others. */
let bundleBuilder: ChildProcess | undefined;
/** Bundles that a page has requested before they were built. */
const requested = new Set<string>();

/**
 * Builds all content that is not built yet. Bundles that players need soon are built first, because the game may
 * already be in use.
 */
export function finishContent(): Promise<void> {
  building ??= isComplete(CONTENT) ? Promise.resolve() : finish();
  return building;
}

async function finish(): Promise<void> {
  const env = { UV_THREADPOOL_SIZE: String(availableParallelism()), ...process.env };
  bundleBuilder = fork('tools/content/requestedBundles.ts', { cwd: ROOT, execArgv: ['--import', 'tsx'], env });
  // If this process fails, all bundles are still built, but in their usual order.
  bundleBuilder.on('error', (error) => console.error(error.message));
  bundleBuilder.on('exit', () => (bundleBuilder = undefined));
  try {
    await runBuild('--stage=soon');
    await runBuild();
  } finally {
    bundleBuilder?.disconnect();
  }
}

function runBuild(...options: readonly string[]): Promise<void> {
  return new Promise((done, failed) => {
    const child = spawn(process.execPath, ['tools/content.mjs', ...options], { cwd: ROOT, stdio: 'inherit' });
    if (child.pid) setPriority(child.pid, constants.priority.PRIORITY_LOW);
    child.on('error', failed);
    child.on('exit', (code) =>
      code === 0 ? done() : failed(new Error('The content could not be built: see the errors above.')),
    );
  });
}

/** Vite plugin: if the page requests content that is not built yet, the response waits for it. */
export function contentOnDemand(): Plugin {
  return {
    name: 'content-on-demand',
    configurePreviewServer({ middlewares }) {
      middlewares.use(async (request, answer, next) => {
        const [, root = '', bundle = '', file = ''] =
          PLACEHOLDER_URL.exec(new URL(request.url ?? '', 'http://page').pathname) ?? [];
        if (!file) return next();
        try {
          const place = await folderOf(root, bundle);
          const content = await readFile(join(place, decodeURIComponent(file)));
          answer.setHeader('Cache-Control', 'no-store');
          answer.setHeader('Content-Type', TYPES[extname(file)] ?? 'application/octet-stream');
          answer.end(content);
        } catch (error) {
          next(error);
        }
      });
    },
  };
}

async function folderOf(root: string, bundle: string): Promise<string> {
  let isOver = false;
  void finishContent().then(
    () => (isOver = true),
    () => (isOver = true),
  );
  for (;;) {
    const wasOver = isOver;
    const tag = builtTags(CONTENT).get(bundle);
    if (tag && tag !== NOT_BUILT_YET) return join(CONTENT, root, `${bundle}_${tag}`);
    if (wasOver) throw new Error(`The content has no bundle "${bundle}".`);
    if (tag && !requested.has(bundle)) {
      requested.add(bundle);
      bundleBuilder?.send(bundle);
    }
    await pause(POLL_INTERVAL_MS);
  }
}
