import { Entry } from '#framework/Entry';
import { isItemOnMenu } from './menus';

/** How one gets an item: the chef's dishes have a recipe, all others a merge line. */
export function explainItem(itemId: string): void {
  Entry.getController(isItemOnMenu(itemId) ? 'ChefDescViewController' : 'MergeLineViewController')?.showView(itemId);
}
