import { Entry } from '#framework/Entry';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/* What guides can say about the riddles of a room. */

registerLocation('RoomPuzzle', ([index]) =>
  Entry.getController('RoomPuzzleViewController')?.guideEntryRect(Number(index)),
);
registerStep('RoomPuzzle', ([index]) =>
  Entry.getController('RoomPuzzleViewController')?.getView()?.execute(Number(index)),
);
