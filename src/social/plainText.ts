import { Label } from '#engine/components/Label';
import { cloneNode } from '#engine/prefab/instantiate';

/* Shows texts that other people have written. They can have any length and contain any characters. */

const LONGEST_TITLE = 60;
const LONGEST_TEXT = 5000;
/** Number of lines that fit into one texture on all devices. */
const AT_ONCE = 24;

/** Invisible characters that change the direction of the surrounding text. */
const TURNING = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

/** Returns the first `most` characters of a text, without splitting any of them. */
const beginning = (text: string, most: number): string =>
  [...text.slice(0, 2 * most).replace(TURNING, '')].slice(0, most).join('');

/** Returns the text as a single line for a label. */
export const oneLine = (text: string): string => beginning(text.replace(/\s+/g, ' ').trim(), LONGEST_TITLE);

/**
 * Shows a text with several lines in a vertical layout with one label. Long texts get further labels, because one
 * texture would be too large.
 */
export function showLines(label: Label, text: string): void {
  const { node } = label;
  for (const other of [...(node.parent?.children ?? [])]) if (other !== node) other.destroy();
  label.text = `${beginning(text, LONGEST_TEXT)}${text.length > 2 * LONGEST_TEXT ? '…' : ''}`;
  const lines = label.layout.lines.map((line) => line.text);
  if (lines.length <= AT_ONCE) return;
  label.text = lines.slice(0, AT_ONCE).join('\n');
  for (let from = AT_ONCE; from < lines.length; from += AT_ONCE) {
    const more = cloneNode(node);
    const words = more.getComponent(Label);
    if (words) words.text = lines.slice(from, from + AT_ONCE).join('\n');
    node.parent?.addChild(more);
  }
}
