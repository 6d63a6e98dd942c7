import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { otherBoard } from '../registry/otherBoards';
import { isItemOnMenu } from './menus';

/** How one gets an item: the chef's dishes have a recipe, all others a merge line. */
export function explainItem(itemId: string): void {
  if (isItemOnMenu(itemId)) otherBoard(BoardType.CHEF)?.explain?.(itemId);
  else Entry.getController('MergeLineViewController')?.showView(itemId);
}
