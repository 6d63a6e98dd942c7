import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import type { BaseItem } from '../items/BaseItem';
import { boardsOfEvents, storedItems } from './boardsWithMarks';
import type { MarkName } from './ItemPayload';
import { markDefinition } from './markDefinitions';

/** Takes the marks of an event that is over off all that the player has: on his boards, in bubbles, in the warehouse. */
export function clearMarks(mark: MarkName): void {
  for (const { payload } of everyItem()) payload.clear(mark);
  const changed = markDefinition(mark)?.changed;
  if (changed) Entry.getManager(EventManager)?.dispatchEvent(changed);
}

function everyItem(): readonly BaseItem[] {
  const boards = boardsOfEvents();
  return [
    ...boards.flatMap(({ gameBoard }) => gameBoard.boardGrids).map(({ item }) => item),
    ...boards.flatMap(({ gameBubbles }) => gameBubbles).map(({ item }) => item.innerItem),
    ...storedItems(),
  ].filter((item) => item !== undefined);
}
