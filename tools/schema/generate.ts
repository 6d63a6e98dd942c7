/*
 * Brings the generated code in line with the schema folder when it is run. A hash of all sources
 * is compared with the stamp of the last run; if they differ, it writes config.proto, lets buf
 * generate the message code, removes outdated files and writes the config models. The stamp comes
 * last, so a run that fails halfway is repeated next time.
 */
import { execFileSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { configProto, modelsSource } from './configSource';
import { readTables } from './tables';

const root = join(dirname(fileURLToPath(import.meta.url)), '../..');
const schema = join(root, 'schema');
const generated = join(schema, 'generated');
const models = join(root, 'src/config/generated/models.ts');
const stamp = join(generated, 'stamp.txt');

function sources(): string[] {
  const protos = readdirSync(schema).filter((name) => /\.(proto|tsv|yaml)$/.test(name));
  // The generator's own code counts as a source, so a change to it also generates everything
  // again.
  const tools = readdirSync(join(root, 'tools/schema')).filter((name) => name.endsWith('.ts'));
  // Sorted, because the hash depends on the order of the files.
  return [...protos.map((name) => join(schema, name)), ...tools.map((name) => join(root, 'tools/schema', name))].sort();
}

function write(path: string, text: string): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, text);
}

/** Generates the code of all messages and config tables. Does nothing if it is up to date. */
function generateSchema(): void {
  const hash = createHash('sha1');
  // Hashes paths relative to the project, so its location doesn't matter but renaming a file does.
  for (const path of sources()) hash.update(path.slice(root.length)).update(readFileSync(path));
  const wanted = hash.digest('hex');

  if (existsSync(models) && existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;

  const tables = readTables(readFileSync(join(schema, 'tables.tsv'), 'utf8'));
  // Must exist before buf runs, because the code for the config messages is made from it.
  write(join(generated, 'proto/config.proto'), configProto(tables));
  // Throws if buf fails, which leaves the old stamp in place.
  execFileSync(
    process.execPath,
    [join(root, 'node_modules/@bufbuild/buf/bin/buf'), 'generate', '--template', 'schema/buf.gen.yaml'],
    {
      cwd: root,
      stdio: 'inherit',
      env: { ...process.env, PATH: `${join(root, 'node_modules/.bin')}${delimiter}${process.env.PATH ?? ''}` },
    },
  );
  // Deletes only the code of removed .proto files, because a running page or test may be reading the rest.
  for (const file of readdirSync(generated)) {
    // For example, `config_pb.ts` belongs to `config.proto`, which is found in generated/proto.
    // Other files, such as the stamp, keep their name here and are skipped by the check for
    // `_pb.ts`.
    const proto = file.replace(/_pb\.ts$/, '.proto');
    const known = existsSync(join(schema, proto)) || existsSync(join(generated, 'proto', proto));
    if (file.endsWith('_pb.ts') && !known) rmSync(join(generated, file));
  }
  write(models, modelsSource(tables));
  write(stamp, wanted);
  console.log(`Schema: generated ${tables.length} tables and all messages.`);
}

generateSchema();
