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
/** Milliseconds between two looks whether something has been made. */
const POLL_INTERVAL_MS = 300;
const TYPES: Readonly<Record<string, string>> = {
  '.json': 'application/json',
  '.webp': 'image/webp',
  '.avif': 'image/avif',
  '.mp3': 'audio/mpeg',
};

let building: Promise<void> | undefined;
/** Makes single bundles beside the rest, and before it. */
let bundleBuilder: ChildProcess | undefined;
/** Those for which a page has asked before they were there. */
const requested = new Set<string>();

/** Makes what `npm start` has left out on a fresh machine, what is needed soonest first; somebody may be playing. */
export function finishContent(): Promise<void> {
  building ??= isComplete(CONTENT) ? Promise.resolve() : finish();
  return building;
}

async function finish(): Promise<void> {
  const env = { UV_THREADPOOL_SIZE: String(availableParallelism()), ...process.env };
  bundleBuilder = fork('tools/content/requestedBundles.ts', { cwd: ROOT, execArgv: ['--import', 'tsx'], env });
  // Without it everything comes in its order.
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
    child.on('exit', (code) => (code === 0 ? done() : failed(new Error('The content could not be built.'))));
  });
}

/** Lets the page wait for what is still being made. */
export function contentOnDemand(): Plugin {
  return {
    name: 'later-content',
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
