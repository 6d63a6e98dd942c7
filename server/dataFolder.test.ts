/*
 * Checks that the default data folder lies outside the project when XDG_DATA_HOME is not set.
 */
import { relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test, vi } from 'vitest';
import { dataFolder } from './dataFolder';

test('keeps accounts outside of the project, because the development server serves all project files', () => {
  vi.stubEnv('XDG_DATA_HOME', undefined);
  // A relative path that begins with ".." leaves the project folder.
  expect(relative(fileURLToPath(new URL('../', import.meta.url)), dataFolder())).toMatch(/^\.\./);
  vi.unstubAllEnvs();
});
