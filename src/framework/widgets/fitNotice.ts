import type { Node } from '#engine/Node';
import { lowerDialog } from './lowerDialog';

/** What the prefabs are drawn for: three lines, and a button with the room around it. */
const LINES = 118;
const BUTTON = 132;

/** Makes a pop-up with one message as high as what it says; `foot` names all that stands below the words. */
export function fitNotice(dialog: Node, hint: string, foot: readonly string[], hasButton = true): void {
  const words = dialog.find(hint)?.height ?? LINES;
  lowerDialog(dialog, LINES - words + (hasButton ? 0 : BUTTON), foot);
}
