import type { Node } from '#engine/Node';
import { lowerDialog } from './lowerDialog';

/** Heights in the prefab: a text with three lines, and the button with the space around it. */
const TEXT_HEIGHT = 118;
const BUTTON_HEIGHT = 132;

/** Fits the height of a small window to its text. `footNames` lists the names of the nodes below the text. */
export function fitNotice(dialog: Node, hint: string, footNames: readonly string[], hasButton = true): void {
  const textHeight = dialog.find(hint)?.height ?? TEXT_HEIGHT;
  lowerDialog(dialog, TEXT_HEIGHT - textHeight + (hasButton ? 0 : BUTTON_HEIGHT), footNames);
}
