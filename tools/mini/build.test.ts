import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, describe, expect, it, test } from 'vitest';
import { buildMini, RUNTIMES, type RuntimeName } from './build';
import { packageSize } from './packageSize';

const names = Object.keys(RUNTIMES) as RuntimeName[];
const folder = mkdtempSync(join(tmpdir(), 'kiosk-mini-'));
afterAll(() => rmSync(folder, { recursive: true }));

/** Size of a package in KB that leaves 400 KB of the lowest limit for the publisher's libraries. */
const MAX_SIZE = 4 * 1024 - 400;

describe.each(names)('the build for %s', (name) => {
  it('is small, has no code of other runtimes, and creates no code from text', async () => {
    const { code, modules } = await buildMini(name, { server: 'https://game.example', folder: join(folder, name) });
    expect(readdirSync(join(folder, name))).toEqual(['game.js', 'start.jpg']);
    expect(packageSize(join(folder, name))).toBeLessThan(MAX_SIZE);
    expect(code).not.toMatch(/\beval\s*\(|(?<![\w.$])Function\s*\(/);
    const foreign = [...names.filter((other) => other !== name), 'headless'].map((other) => `/${other}/`);
    expect(
      modules.filter((module) => module.startsWith('src/hosts') && foreign.some((at) => module.includes(at))),
    ).toEqual([]);
    expect(modules.filter((module) => module.startsWith('src/hosts/native'))).toEqual([]);
    const around = modules.filter((module) => module.startsWith('src/social') && !module.endsWith('/feature.ts'));
    expect(around.filter((module) => foreign.some((at) => module.includes(at)))).toEqual([]);
    expect(modules).toContain(`src/hosts/mini/${name}/everything.ts`);
    const machines = modules.filter((module) => /\/machines\/(wechat|web|vivo)\.ts$/.test(module));
    expect(machines).toEqual([`src/hosts/mini/host/machines/${RUNTIMES[name].machine}.ts`]);
  });
});

test("runs the publisher's module before the game", async () => {
  const [module, settings] = [join(folder, 'own.js'), join(folder, 'settings.json')];
  writeFileSync(
    module,
    "globalThis.order = ['publisher']; export const douyin = { login: async () => ({ userId: 'Mei' }) };",
  );
  writeFileSync(settings, JSON.stringify({ analyticsUrl: 'https://events.example' }));
  const { code } = await buildMini('douyin', {
    server: 'https://game.example',
    folder: join(folder, 'own'),
    module,
    settings,
  });
  const places = ['https://events.example', "'publisher'", 'Mei'].map((word) =>
    code.replaceAll(/["`]/g, "'").indexOf(word),
  );
  const game = code.indexOf('getGameRecorderManager');
  expect(places.every((place) => place >= 0 && place < game)).toBe(true);
});
