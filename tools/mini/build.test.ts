import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, describe, expect, it } from 'vitest';
import { buildMini, RUNTIMES, type RuntimeName } from './build';

const names = Object.keys(RUNTIMES) as RuntimeName[];
const folder = mkdtempSync(join(tmpdir(), 'kiosk-mini-'));
afterAll(() => rmSync(folder, { recursive: true }));

describe.each(names)('the build for %s', (name) => {
  it('is one script of this runtime alone, which makes no code from text', async () => {
    const { code, modules } = await buildMini(name, { server: 'https://game.example', folder: join(folder, name) });
    expect(readdirSync(join(folder, name))).toEqual(['game.js']);
    expect(code).not.toMatch(/\beval\s*\(|(?<![\w.$])Function\s*\(/);
    const foreign = [...names.filter((other) => other !== name), 'headless'].map((other) => `/${other}/`);
    expect(
      modules.filter((module) => module.startsWith('src/hosts') && foreign.some((at) => module.includes(at))),
    ).toEqual([]);
    expect(modules.filter((module) => module.startsWith('src/hosts/native'))).toEqual([]);
    const around = modules.filter((module) => module.startsWith('src/social') && !module.endsWith('/feature.ts'));
    expect(around.filter((module) => foreign.some((at) => module.includes(at)))).toEqual([]);
    expect(modules).toContain(`src/hosts/mini/${name}/everything.ts`);
  });
});
