/*
 * Connects guides to the puzzle window when the module is imported. The callbacks look up the
 * controller only when they run, so they give undefined while it does not exist.
 */
import { Entry } from '#framework/Entry';
import { isNew } from '#guide/conditions';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/* Registers the tutorials about the puzzles of a room. */

registerGuide('RoomFirstPuzzleChecker', '210038', isNew);
registerGuide('RoomSecondPuzzleChecker', '210040', isNew);

// The index is converted with `Number` before use.
registerLocation('RoomPuzzle', ([index]) =>
  Entry.getController('RoomPuzzleViewController')?.guideEntryRect(Number(index)),
);
registerStep('RoomPuzzle', ([index]) =>
  Entry.getController('RoomPuzzleViewController')?.getView()?.execute(Number(index)),
);
