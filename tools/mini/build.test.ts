/*
 * Runs builds of the mini game through buildMini, then checks the script, the list of its source
 * modules and the files on disk. The builds go to subfolders of one temporary folder, which is
 * deleted after the last test. The folder dist/content/assets must exist beforehand, because
 * buildMini reads its texts from there and readdirSync throws without it.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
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

/** Files that the tools of some runtimes expect beside the script and its picture. */
const PROJECT_FILES: Partial<Record<RuntimeName, readonly string[]>> = {
  wechat: ['game.json', 'project.config.json'],
  qq: ['game.json'],
  douyin: ['game.json'],
};

describe.each(names)('the build for %s', (name) => {
  it('is small, has no code of other runtimes, and creates no code from text', async () => {
    const { code, modules } = await buildMini(name, { server: 'https://game.example', folder: join(folder, name) });
    expect(readdirSync(join(folder, name)).sort()).toEqual(
      ['game.js', 'start.jpg', ...(PROJECT_FILES[name] ?? [])].sort(),
    );
    expect(packageSize(join(folder, name))).toBeLessThan(MAX_SIZE);
    // Finds `Function(` on its own or after `new`, but not at the end of a longer name such as
    // `isFunction(` or after a dot.
    expect(code).not.toMatch(/\beval\s*\(|(?<![\w.$])Function\s*\(/);
    // The slashes match only whole folder names, so the build for qq may contain
    // host/machines/wechat.ts, which it shares with wechat.
    const foreign = [...names.filter((other) => other !== name), 'headless'].map((other) => `/${other}/`);
    expect(
      modules.filter((module) => module.startsWith('src/hosts') && foreign.some((at) => module.includes(at))),
    ).toEqual([]);
    expect(modules.filter((module) => module.startsWith('src/hosts/native'))).toEqual([]);
    const around = modules.filter((module) => module.startsWith('src/social') && !module.endsWith('/feature.ts'));
    expect(around.filter((module) => foreign.some((at) => module.includes(at)))).toEqual([]);
    expect(modules).toContain(`src/hosts/mini/${name}/everything.ts`);
    const machines = modules.filter((module) => /\/machines\/(wechat|web|vivo)\.ts$/.test(module));
    // Exactly one machine file may be there. For huawei this is web.ts, as RUNTIMES says.
    expect(machines).toEqual([`src/hosts/mini/host/machines/${RUNTIMES[name].machine}.ts`]);
  });
});

test("keeps the studio's files beside the script, and adds the missing ones with the app id", async () => {
  const [own, settings] = [join(folder, 'studio'), join(folder, 'wechat.json')];
  mkdirSync(own);
  writeFileSync(settings, JSON.stringify({ appId: 'wx123' }));
  // project.config.json is left out, so the build must add it. The old game.js has 4 characters,
  // so a length above 1000 shows that it was replaced.
  for (const file of ['icon.png', 'game.json', 'game.js']) writeFileSync(join(own, file), 'mine');
  await buildMini('wechat', { server: 'https://game.example', folder: own, settings });
  const read = (file: string) => readFileSync(join(own, file), 'utf8');
  expect([read('icon.png'), read('game.json'), read('game.js').length > 1000]).toEqual(['mine', 'mine', true]);
  expect(JSON.parse(read('project.config.json'))).toMatchObject({ appid: 'wx123', compileType: 'game' });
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
  // Turns double quotes and backticks into single quotes, because the built script may use any of
  // them. The length stays the same, so the positions remain comparable.
  const places = ['https://events.example', "'publisher'", 'Mei'].map((word) =>
    code.replaceAll(/["`]/g, "'").indexOf(word),
  );
  // This name marks the game's own code. If it is missing, its index is -1 and the check fails
  // too.
  const game = code.indexOf('getGameRecorderManager');
  expect(places.every((place) => place >= 0 && place < game)).toBe(true);
});
