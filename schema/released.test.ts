import { spawnSync } from 'node:child_process';
import { expect, test } from 'vitest';

/**
 * Compares the schema with schema/released.binpb.
 * Before the first release, you may create released.binpb again after an intended change: `npx buf build schema
 * --exclude-source-info -o schema/released.binpb`.
 */
test('can still read saves and messages of the released game', () => {
  const buf = ['node_modules/@bufbuild/buf/bin/buf', 'breaking', 'schema', '--against', 'schema/released.binpb'];
  const check = spawnSync(process.execPath, buf, { encoding: 'utf8' });
  expect(check.stdout + check.stderr).toBe('');
  expect(check.status).toBe(0);
});
