import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesIn, root } from './imports';

/**
 * Finds methods, exported functions and exported constants in src whose names appear nowhere else in the code. The
 * names in standing.txt are allowed.
 * `npx tsx tools/check/uncalled.ts --write` replaces this list by all names that it finds. Check what it has added.
 */
const LIST_FILE = 'tools/check/standing.txt';
const LIST_HEADER = `# No code calls these, but they stay, because other programs and people know them by name, or the host calls them.
# "npm run lint" reports names that must be removed from this list, because the code calls them again.
`;
/** Files that can use names from the code: code, JSON files, tables and HTML pages. Generated files are left out. */
const READ_FILES = /^(?!.*\/generated\/).*\.(?:ts|mjs|json|tsv|html)$/;
const WORD = /[A-Za-z_$][\w$]*/g;
const COMMENT = /\/\*[\s\S]*?\*\/|(?<!:)\/\/[^\n]*/g;
const MEMBER =
  /^ {2}(?:(?:static|async|protected|private|public|readonly) )*(?:[gs]et )?\*?([A-Za-z_]\w*)\s*(?:<[^>\n]*>)?\(/gm;
const EXPORT = /^export (?:async )?(?:function|const) (\w+)/gm;

const counts = new Map<string, number>();
const defined = new Map<string, string>();
for (const path of ['src', 'schema', 'server', 'tools', 'content', 'e2e'].flatMap(filesIn)) {
  if (!READ_FILES.test(path)) continue;
  const text = readFileSync(join(root, path), 'utf8');
  const code = path.endsWith('.ts') ? text.replace(COMMENT, '') : text;
  for (const [word] of code.matchAll(WORD)) counts.set(word, (counts.get(word) ?? 0) + 1);
  if (!path.startsWith('src/') || !path.endsWith('.ts') || path.endsWith('.test.ts')) continue;
  for (const [, name = ''] of [...code.matchAll(MEMBER), ...code.matchAll(EXPORT)]) defined.set(name, path);
}

const uncalled = [...defined.keys()].filter((name) => counts.get(name) === 1).sort();
if (process.argv.includes('--write')) writeFileSync(join(root, LIST_FILE), `${LIST_HEADER}${uncalled.join('\n')}\n`);

const lines = readFileSync(join(root, LIST_FILE), 'utf8').split('\n');
const listed = new Set(lines.filter((line) => line && !line.startsWith('#')));
const problems = [
  ...uncalled
    .filter((name) => !listed.has(name))
    .map((name) => `${defined.get(name)}: no code calls ${name}. Delete it.`),
  ...[...listed]
    .filter((name) => !uncalled.includes(name))
    .map((name) => `${LIST_FILE}: ${name} is called or was deleted. Remove it from the list.`),
];
for (const problem of problems) console.error(problem);
console.log(`uncalled: ${listed.size} allowed, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;
