import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium } from 'playwright';
import { chromiumPath } from '../chromium';
import { play } from '../dev';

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
export async function measureFirstLoad(): Promise<FirstLoad> {
  const data = mkdtempSync(join(tmpdir(), 'kiosk-load-'));
  const game = await play({ port: 0, data, quiet: true, page: 'built' });
  // As on phones: silent until the first touch.
  const args = ['--autoplay-policy=document-user-activation-required'];
  const browser = await chromium.launch({ executablePath: chromiumPath(), args });
  try {
    const tab = await browser.newPage({ viewport: { width: 375, height: 667 } });
    const asked = new Set<string>();
    tab.on('request', (request) => asked.add(new URL(request.url()).pathname));
    const start = Date.now();
    await tab.goto(game.address);
    await tab.waitForFunction('window.game?.state?.().guide !== undefined', undefined, {
      polling: 50,
      timeout: 30_000,
    });
    const milliseconds = Date.now() - start;
    const files = [...asked]
      .map((path) => join(data, 'page', path === '/' ? 'index.html' : path))
      .filter((file) => existsSync(file));
    return { milliseconds, bytes: files.reduce((sum, file) => sum + wireSize(file), 0) };
  } finally {
    await browser.close();
    await game.stop();
    rmSync(data, { recursive: true, force: true });
  }
}
