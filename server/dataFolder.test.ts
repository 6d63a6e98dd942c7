import { relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test, vi } from 'vitest';
import { dataFolder } from './dataFolder';

test('accounts lie outside of the project, whose files development serves to every page', () => {
  vi.stubEnv('XDG_DATA_HOME', undefined);
  expect(relative(fileURLToPath(new URL('../', import.meta.url)), dataFolder())).toMatch(/^\.\./);
  vi.unstubAllEnvs();
});
