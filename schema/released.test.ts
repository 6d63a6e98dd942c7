import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { fromBinary } from '@bufbuild/protobuf';
import { FileDescriptorSetSchema } from '@bufbuild/protobuf/wkt';
import { expect, test } from 'vitest';
import { additions } from './additions';

/*
 * Compares the schema with schema/released.binpb.
 * Before the first release, you may create released.binpb again after an intended change: `npx buf build schema
 * --exclude-source-info -o schema/released.binpb`.
 */
const RELEASED = 'schema/released.binpb';

const runBuf = (...args: string[]) => spawnSync(process.execPath, ['node_modules/@bufbuild/buf/bin/buf', ...args]);

function fieldsIn(schema: Uint8Array): string[] {
  const messages = fromBinary(FileDescriptorSetSchema, schema).file.flatMap(({ messageType }) => messageType);
  return messages.flatMap((message) => message.field.map(({ name }) => `${message.name}.${name}`));
}

test('can still read saves and messages of the released game', () => {
  const { stdout, stderr, status } = runBuf('breaking', 'schema', '--against', RELEASED);
  expect([String(stdout), String(stderr), status]).toEqual(['', '', 0]);
});

test('names all new fields that the game server may not know in schema/additions.ts', () => {
  const released = fieldsIn(readFileSync(RELEASED));
  const listed = Object.entries(additions).flatMap(([message, fields]) => fields.map((name) => `${message}.${name}`));
  const current = fieldsIn(runBuf('build', 'schema', '--exclude-source-info', '-o', '-').stdout);
  expect(current.filter((field) => !released.includes(field) && !listed.includes(field))).toEqual([]);
  expect(listed.filter((field) => !current.includes(field))).toEqual([]);
});
