import { readFileSync } from 'node:fs';

/** A comment at the start of a line: either a block, or several lines with "//". */
const COMMENT = /^\/\*[\s\S]*?\*\/|^\/\/.*(?:\n\/\/.*)*/gm;
const MARKS = /^(?:\/\*\*? ?| \*\/| \* ?|\/\/ ?)| \*\/$/gm;

/** True if a program was started with `--help`. */
export const wantsHelp = (options) => options.includes('--help') || options.includes('-h');

/** Returns the help text of a program: the first comment of its file that names its command, such as "`npm run dev`". */
export function helpOf(file) {
  const comments = readFileSync(file, 'utf8').match(COMMENT) ?? [];
  const help = comments.find((text) => /`(?:npm|npx|node) /.test(text));
  if (!help) throw new Error(`${file} has no comment that describes its command.`);
  return help.replace(MARKS, '').trim();
}
