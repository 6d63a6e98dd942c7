import { Label } from '#engine/components/Label';
import { cloneNode } from '#engine/prefab/instantiate';

/* Functions for texts of unknown length and content, such as mails. */

const MAX_TITLE_LENGTH = 60;
const MAX_TEXT_LENGTH = 5000;
const LINES_PER_LABEL = 24;

/** Invisible characters that change the direction of the surrounding text. */
const DIRECTION_MARKS = /[\u200e\u200f\u202a-\u202e\u2066-\u2069]/g;

/** Removes direction marks from a text, and shortens it to at most `maxLength` characters. */
const shorten = (text: string, maxLength: number): string =>
  [...text.slice(0, 2 * maxLength).replace(DIRECTION_MARKS, '')].slice(0, maxLength).join('');

/** Returns the text as a single line for a label. Long texts are cut. */
export const oneLine = (text: string): string => shorten(text.replace(/\s+/g, ' ').trim(), MAX_TITLE_LENGTH);

/**
 * Shows a text in `label`. A long text continues in copies of the label, because one texture would be too large.
 * Destroys the sibling nodes of the label first, such as the copies for the previous text.
 */
export function showLines(label: Label, text: string): void {
  const { node } = label;
  for (const other of [...(node.parent?.children ?? [])]) if (other !== node) other.destroy();
  label.text = `${shorten(text, MAX_TEXT_LENGTH)}${text.length > 2 * MAX_TEXT_LENGTH ? '…' : ''}`;
  const lines = label.layout.lines.map((line) => line.text);
  if (lines.length <= LINES_PER_LABEL) return;
  label.text = lines.slice(0, LINES_PER_LABEL).join('\n');
  for (let from = LINES_PER_LABEL; from < lines.length; from += LINES_PER_LABEL) {
    const more = cloneNode(node);
    const copiedLabel = more.getComponent(Label);
    if (copiedLabel) copiedLabel.text = lines.slice(from, from + LINES_PER_LABEL).join('\n');
    node.parent?.addChild(more);
  }
}
