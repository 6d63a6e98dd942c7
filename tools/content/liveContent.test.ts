import { mkdirSync, mkdtempSync, realpathSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { createServer, type ViteDevServer } from 'vite';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CONTENT_BUILD } from '../runTool';
import { liveContent } from './liveContent';

const TABLE = 'content/packs.tsv';
/** A test file. Changing it must not start a build. */
const OTHER_FILE = 'content/packs.test.ts';

let root = '';
let server: ViteDevServer;
let builds = 0;
let finishBuild: (() => void) | undefined;
const changedFiles: string[] = [];

/** Replaces the file by a new one, as git and many editors do. */
function replace(file: string): void {
  writeFileSync(join(root, 'new'), `${Math.random()}`);
  renameSync(join(root, 'new'), join(root, file));
}

beforeEach(async () => {
  builds = 0;
  changedFiles.length = 0;
  root = realpathSync(mkdtempSync(join(tmpdir(), 'live-')));
  mkdirSync(join(root, 'content'));
  for (const file of [TABLE, OTHER_FILE]) replace(file);
  const run = async (program: string) => {
    if (program !== CONTENT_BUILD) return;
    builds++;
    await new Promise<void>((done) => (finishBuild = done));
  };
  server = await createServer({
    root,
    configFile: false,
    logLevel: 'silent',
    server: { middlewareMode: true, ws: false },
    plugins: [liveContent(run)],
  });
  server.watcher.on('change', (file) => changedFiles.push(file));
  // The watcher misses changes until it has read all folders.
  while (!changedFiles.length) {
    replace(OTHER_FILE);
    await pause(200);
  }
});
afterEach(async () => {
  await server.close();
  rmSync(root, { recursive: true });
});

test('builds the content after each of five replacements of a file', async () => {
  // The first build runs at the start.
  for (let count = 2; count <= 6; count++) {
    finishBuild?.();
    replace(TABLE);
    await vi.waitFor(() => expect(builds).toBe(count), 20_000);
  }
});

test('builds the content again if a file changes during a build', async () => {
  replace(TABLE);
  await vi.waitFor(() => expect(changedFiles).toContain(join(root, TABLE)), 20_000);
  await pause(300);
  expect(builds).toBe(1);
  finishBuild?.();
  await vi.waitFor(() => expect(builds).toBe(2), 20_000);
});
