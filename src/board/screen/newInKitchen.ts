import { startGuide } from '#common/guides';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';

/* The first things of the chef's board are explained as they appear. */

const MERGED: Readonly<Record<string, string>> = {
  '1620074': 'checkChefRiceBornGuide',
  '1620052': 'checkChefIceBoxBornGuide',
  '1620082': 'checkChefBreadBoxBornGuide',
};
const LANDED: Readonly<Record<string, string>> = {
  '1620051': 'checkChefIceBoxMergeGuide',
  '1620033': 'checkChefFruitBoxBornGuide',
};

export function explainMerged(itemId: string, board: BoardType): void {
  const guide = board === BoardType.CHEF && MERGED[itemId];
  if (guide) startGuide(guide);
}

/** It came from the list of what waits, which would lie over what the guide points at. */
export function explainLanded(itemId: string | undefined, board: BoardType): void {
  const guide = board === BoardType.CHEF && LANDED[itemId ?? ''];
  if (guide && startGuide(guide)) Entry.getController('UnclaimedItemListViewController')?.hideView();
}
