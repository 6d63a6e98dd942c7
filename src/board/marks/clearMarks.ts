import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { BaseItem } from '../items/BaseItem';
import { getBoardsWithMarks, getStoredItems } from './boardsWithMarks';
import type { MarkName } from './ItemPayload';
import { markDefinition } from './markDefinitions';

/** Removes an event's marks from all items that can have them: on boards, in bubbles and in the warehouse. */
export function clearMarks(mark: MarkName): void {
  for (const { payload } of everyItem()) payload.clear(mark);
  const changeEvent = markDefinition(mark)?.changeEvent;
  if (changeEvent) Entry.getManager(EventManager)?.dispatchEvent(changeEvent);
}

function everyItem(): readonly BaseItem[] {
  const boards = getBoardsWithMarks();
  return [
    ...boards.flatMap(({ gameBoard }) => gameBoard.boardGrids).map(({ item }) => item),
    ...boards.flatMap(({ gameBubbles }) => gameBubbles).map(({ item }) => item.innerItem),
    ...getStoredItems(),
  ].filter((item) => item !== undefined);
}
