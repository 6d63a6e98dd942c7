import { Label } from '#engine/components/Label';
import { cloneNode } from '#engine/prefab/instantiate';

/* Texts that somebody else has written, as long as they like and with any sign in them. */

const LONGEST_TITLE = 60;
const LONGEST_TEXT = 5000;
/** Lines that fit into one picture on all devices. */
const AT_ONCE = 24;

/** Signs that are no letters, but turn those around them about. */
const TURNING = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

/** The beginning of a text, no letter cut in two. */
const beginning = (text: string, most: number): string =>
  [...text.slice(0, 2 * most).replace(TURNING, '')].slice(0, most).join('');

/** One line, which the label then cuts where its room ends. */
export const oneLine = (text: string): string => beginning(text.replace(/\s+/g, ' ').trim(), LONGEST_TITLE);

/** Writes a text of many lines into the only label of a vertical layout, which gets more of them for long texts. */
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
