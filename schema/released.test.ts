import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { type DescMessage, fromBinary } from '@bufbuild/protobuf';
import { FileDescriptorSetSchema } from '@bufbuild/protobuf/wkt';
import { expect, test } from 'vitest';
import { additions } from './additions';
import { UserDataSchema } from './pb';

/*
 * Compares the schema with schema/released.binpb, which contains what the game server knows.
 * Create released.binpb again only when the server knows the new messages and fields: `npx buf build schema
 * --exclude-source-info -o schema/released.binpb`.
 */
const RELEASED = 'schema/released.binpb';

const runBuf = (...args: string[]) => spawnSync(process.execPath, ['node_modules/@bufbuild/buf/bin/buf', ...args]);

/** Returns the fields of all messages, except those of the config tables, which are a part of the game. */
function fieldsIn(schema: Uint8Array): string[] {
  const files = fromBinary(FileDescriptorSetSchema, schema).file.filter(({ name }) => !name.endsWith('config.proto'));
  const messages = files.flatMap(({ messageType }) => messageType);
  return messages.flatMap((message) => message.field.map(({ name }) => `${message.name}.${name}`));
}

test('can still read saves and messages of the released game', () => {
  const { stdout, stderr, status } = runBuf('breaking', 'schema', '--against', RELEASED);
  expect([String(stdout), String(stderr), status]).toEqual(['', '', 0]);
});

/** Adds the names of a message and of all messages in its fields. */
function addMessages(message: DescMessage, names = new Set<string>()): ReadonlySet<string> {
  if (names.has(message.name)) return names;
  names.add(message.name);
  for (const field of message.fields) if (field.message) addMessages(field.message, names);
  return names;
}

const released = fieldsIn(readFileSync(RELEASED));
const current = fieldsIn(runBuf('build', 'schema', '--exclude-source-info', '-o', '-').stdout);
const added = current.filter((field) => !released.includes(field));
const messagesInSave = addMessages(UserDataSchema);
const isInSave = (field: string) => messagesInSave.has(field.split('.')[0] ?? '');

test('adds no field to the save', () => {
  const advice =
    'A game server that does not know a new field refuses the save. Use `notedRecord` for the record of a live event, ' +
    'and `SaveNotes` for other facts: see "Add data to the save" in src/data/README.md. If the server already knows the ' +
    'field, create released.binpb again.';
  expect(added.filter(isInSave), advice).toEqual([]);
});

test('names all other new fields that the game server may not know in schema/additions.ts', () => {
  const listed = Object.entries(additions).flatMap(([message, fields]) => fields.map((name) => `${message}.${name}`));
  expect(added.filter((field) => !isInSave(field) && !listed.includes(field))).toEqual([]);
  expect(listed.filter((field) => !current.includes(field))).toEqual([]);
});
