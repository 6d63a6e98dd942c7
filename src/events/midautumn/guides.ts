import { isInBoard, isScreenClear } from '#activity/playerLocation';
import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BoardMergeAction } from '#guide/actions';
import { isNew } from '#guide/conditions';
import { registerEntranceLocation } from '#guide/entranceLocation';
import { registerGuide } from '#guide/registerGuide';
import { registerLocation } from '#guide/registerLocation';
import { registerStep } from '#guide/registerStep';

/**
 * Tutorials for the mini board while it has only its two start items. The first one starts if the bag contains one
 * item, the second one if it contains two.
 */
export const BOARD_TUTORIALS = ['MidAutumnMiniBoardCheck', 'MidAutumnDoubleClickMiniBoardCheck'] as const;

const view = () => Entry.getController('MidAutumnActivityViewController')?.getView();
const isOpen = (name: string) => isNew(name) && view()?.isActive() === true;

/** True if this tutorial and those of `BOARD_TUTORIALS` can still start. */
const isBoardUnknown = (name: string) => [name, ...BOARD_TUTORIALS].every(isNew);

registerGuide('MidAutumnMergeChecker', '210095', (name) => isBoardUnknown(name) && isInBoard() && isScreenClear());
registerGuide('MidAutumnMiniBoardCheck', '210097', isOpen);
registerGuide('MidAutumnDoubleClickMiniBoardCheck', '220002', isOpen);
registerGuide('MidAtumnBubbleChecker', '220064', (name) => isOpen(name) && view()?.rectOf('gift_button') !== undefined);
registerGuide('MidAutumnSealedCheck', '220123', isOpen);

registerEntranceLocation('MidAutumnCreate', 'MidAtumEntrance');
registerEntranceLocation('MidAutumnTask', 'MidAtumEntrance');
registerLocation('MidAutumnJoinBoard', () => view()?.rectOf('add'));
registerLocation('MidAutumnContinue', () => view()?.rectOf('continue'));
registerLocation('MidAutumnProgress', () => view()?.rectOf('progress_layer'));
registerLocation('MidAutumnCollect', () => view()?.rectOf('goto_collect'));
registerLocation('MidAutumnBoardGrid', ([x = '0', y = '0']) =>
  view()?.board?.gridRectAt({ x: Number(x), y: Number(y) }),
);
registerLocation('MidAtumBubble', () => view()?.rectOf('gift_button'));
registerLocation('MidAtumSealed', () => view()?.board?.guides.getRandomRectBeingSealed());

registerStep('MidAutumnClickJoin', () => view()?.joinToBoard());
registerStep('MidAutumnCloseReward', () => view()?.closeAnimation(), { acceptsAnyTouch: true });

/** Seconds that the tutorial waits after the merge, until the full-screen animation of the new item is visible. */
const NEW_ITEM_SECONDS = 2;
registerClass('MidAutumnMergeAction')(
  class extends BoardMergeAction {
    protected override mayStartAt(point: Point): boolean {
      return this.isLocationInsideRectAtIndex(point, 0);
    }

    override async onExecute(): Promise<void> {
      await delayPromise(NEW_ITEM_SECONDS);
    }
  },
);
