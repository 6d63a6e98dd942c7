import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { filesIn, root } from './imports';

/*
 * Checks the code examples in comments, in ARCHITECTURE.md, and in the Markdown files of src, schema and content. They
 * must be copied from the project, so that they stay correct. Spaces and line breaks can differ. "..." stands for code
 * that is left out, and an empty line can separate code from different files.
 */
const COMMENT = /\/\*[\s\S]*?\*\/|(?<![:'"])\/\/[^\n]*/g;
const EXAMPLE_IN_MARKDOWN = /^ *```ts\n([\s\S]*?)^ *```/gm;
/** Lines of a comment that are indented by at least five spaces, and empty lines between them. */
const EXAMPLE_IN_COMMENT = /(?:^ *\* {5,}\S.*\n(?: *\*\n(?= *\* {5,}\S))?)+/gm;
/** "...", except before a name or a bracket, as in `[...list]`. */
const LEFT_OUT = /\.\.\.(?![\w[({])/;

const texts = ['ARCHITECTURE.md', ...['src', 'schema', 'server', 'tools', 'content', 'e2e'].flatMap(filesIn)]
  .filter((path) => /\.ts$|^(?:src|schema|content)\/.*\.md$|^ARCH/.test(path) && !path.includes('/generated/'))
  .map((path) => ({ path, text: readFileSync(join(root, path), 'utf8') }));
const sources = texts.filter(({ path }) => path.endsWith('.ts')).map(({ text }) => compact(text));

const problems: string[] = [];
let count = 0;
for (const { path, text } of texts) {
  const examples = path.endsWith('.md')
    ? [...text.matchAll(EXAMPLE_IN_MARKDOWN)].map(([, example = '']) => example)
    : [...text.matchAll(EXAMPLE_IN_COMMENT)].map(([lines]) => lines.replace(/^ *\*/gm, ''));
  count += examples.length;
  for (const part of examples.flatMap((example) => example.split(/\n\s*\n/)))
    if (!isInProject(part)) problems.push(`${path}: No file contains this example:\n${part.trimEnd()}`);
}

for (const problem of problems) console.error(problem);
console.log(`examples: ${count} examples, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;

/** Removes comments, white space, and commas before closing brackets. */
function compact(code: string): string {
  const shorter = code.replace(COMMENT, '').replace(/\s+/g, '');
  return shorter.replace(/,(?=[)\]}])/g, '');
}

/** True if one file contains the code between the gaps ("..."), in the same order. */
function isInProject(example: string): boolean {
  const pieces = example.split(LEFT_OUT).map(compact);
  return sources.some((source) => {
    let end = 0;
    return pieces.every((piece) => {
      const start = source.indexOf(piece, end);
      end = start + piece.length;
      return start >= 0;
    });
  });
}
