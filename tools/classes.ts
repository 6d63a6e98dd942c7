import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

/*
 * Components, managers, controllers and views are found by their written names, so each must be in the build. This
 * lists all files that register a class, in the order of their paths, for the game to load.
 */
const root = join(dirname(fileURLToPath(import.meta.url)), '..');
const REGISTERS = /^@(?:component|registerClass|manager|controller|viewController)\(/m;
/** The launcher and the hosts load their own classes themselves. */
const APART = ['game', 'launcher', 'hosts'];

const files = readdirSync(join(root, 'src'), { recursive: true, encoding: 'utf8' })
  .map((file) => file.replaceAll('\\', '/'))
  .filter((file) => /(?<!\.test)\.ts$/.test(file) && !APART.includes(file.split('/')[0] ?? ''))
  .filter((file) => !file.includes('/testing/') && REGISTERS.test(readFileSync(join(root, 'src', file), 'utf8')))
  .sort();

const path = join(root, 'src/game/generated/classes.ts');
const text = files.map((file) => `import '#${file.slice(0, -3)}';\n`).join('');
mkdirSync(dirname(path), { recursive: true });
writeFileSync(path, text);
console.log(`Classes: ${files.length} files register what is found by name.`);
