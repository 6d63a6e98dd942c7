import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { helpOf } from './help.mjs';

const { scripts } = JSON.parse(readFileSync('package.json', 'utf8')) as { scripts: Record<string, string> };
/**
 * Names of the commands in package.json that run a program of this project, each with the program's file. Commands that
 * run the program of a library are left out.
 */
const programs = Object.entries(scripts).flatMap(([name, script]) => {
  const [, file] = /^node [^&]*?([\w/]+\.m?[tj]s)(?: --live)?$/.exec(script) ?? [];
  return file ? [[name, file] as const] : [];
});

test.each(programs)('describes "%s" for --help', (name, file) => {
  expect(helpOf(file)).toMatch(new RegExp(`\`npm (?:run )?${name}\\b`));
});
