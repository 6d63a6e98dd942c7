import { spawnSync } from 'node:child_process';
import { expect, test } from 'vitest';

/**
 * The measure is schema/released.binpb; each release writes it anew, and until the first one so may a wanted change:
 * `npx buf build schema --exclude-source-info -o schema/released.binpb`.
 */
test('saves and peers of the released game can still be read', () => {
  const buf = ['node_modules/@bufbuild/buf/bin/buf', 'breaking', 'schema', '--against', 'schema/released.binpb'];
  const check = spawnSync(process.execPath, buf, { encoding: 'utf8' });
  expect(check.stdout + check.stderr).toBe('');
  expect(check.status).toBe(0);
});
