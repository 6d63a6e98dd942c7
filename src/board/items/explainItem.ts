import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { getOtherBoard } from '../registry/otherBoards';
import { isItemOnMenu } from './recipes';

/** Opens the window that shows how to get an item: the recipe of a dish, or the line of any other item. */
export function explainItem(itemId: string): void {
  if (isItemOnMenu(itemId)) getOtherBoard(BoardType.CHEF)?.explain?.(itemId);
  else Entry.getController('MergeLineViewController')?.showView(itemId);
}
