import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium } from 'playwright';
import { build, type PreviewServer, preview } from 'vite';
import { GameServer } from '#server/GameServer';
import { silentLog } from '#server/ServerLog';
import { chromiumPath } from '../chromium';
import { toGameServer } from '../dev';

/** What a new player's first start costs, until he can play. */
export interface FirstLoad {
  readonly bytes: number;
  readonly milliseconds: number;
}

const TEXTS = /\.(js|json|html|txt|bin|css)$/;

/** Texts travel packed, pictures and sounds are packed already. */
function wireSize(file: string): number {
  const content = readFileSync(file);
  return TEXTS.test(file) ? gzipSync(content).length : content.length;
}

/** Plays the released build, with an empty browser, up to the guide's first word. */
export async function measureFirstLoad(root: string): Promise<FirstLoad> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-load-'));
  const game = new GameServer({ dataFolder: data, log: silentLog });
  await game.start();
  const asked = new Set<string>();
  const listen = {
    name: 'listen',
    configurePreviewServer: ({ middlewares }: PreviewServer) => {
      middlewares.use((request: { url?: string }, _response: unknown, next: () => void) => {
        asked.add(new URL(request.url ?? '/', 'http://localhost').pathname);
        next();
      });
    },
  };
  // As players get it, but for the handle that tells when the guide speaks.
  const outDir = 'dist/first-load';
  await build({ root, mode: 'test', logLevel: 'error', build: { outDir } });
  const page = await preview({
    root,
    logLevel: 'error',
    build: { outDir },
    plugins: [listen],
    preview: { port: 0, proxy: toGameServer(Number(game.address.split(':').at(-1))) },
  });
  // As on phones: silent until the first touch.
  const args = ['--autoplay-policy=document-user-activation-required'];
  const browser = await chromium.launch({ executablePath: chromiumPath(), args });
  try {
    const tab = await browser.newPage({ viewport: { width: 375, height: 667 } });
    const start = Date.now();
    await tab.goto(page.resolvedUrls?.local[0] ?? '');
    await tab.waitForFunction('window.game?.state?.().guide !== undefined', undefined, {
      polling: 50,
      timeout: 30_000,
    });
    const milliseconds = Date.now() - start;
    const files = [...asked]
      .map((path) => join(root, outDir, path === '/' ? 'index.html' : path))
      .filter((file) => existsSync(file));
    return { milliseconds, bytes: files.reduce((sum, file) => sum + wireSize(file), 0) };
  } finally {
    await browser.close();
    await page.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
