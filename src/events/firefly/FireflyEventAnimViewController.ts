/*
 * Reacts to the start and the end of a producer's lit state on the main board. On start it plays
 * the gathering lights over the board and waits for them, and only then switches on the board's
 * own light effect, redraws the cell and starts a guide. On end it removes that effect and
 * notifies the orders.
 */
import { FireflyEventOverEvent, FireflyEventStartEvent } from '#board/items/ItemDefine';
import { BoardController } from '#board/registry/BoardController';
import { startGuide } from '#common/guides';
import type { Point } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { nextFramePromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import type { FireflyEventAnimView, Gathering } from './FireflyEventAnimView';

const mainBoard = () => BoardController.getBoardView(BoardType.MAIN);

/** Shows on the board that a producer lights up, and that it is no longer lit. */
@viewController('FireflyEventAnimViewController')
export class FireflyEventAnimViewController extends BaseViewController<FireflyEventAnimView> {
  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    events?.addListener(FireflyEventStartEvent, (vector) => void this.begin(vector), this);
    events?.addListener(FireflyEventOverEvent, () => this.end(), this);
  }

  private async begin(vector: Point): Promise<void> {
    const board = mainBoard();
    const grid = board?.gameBoard.gridAt(vector);
    // Without a main board or a cell at this position, the event is ignored and no animation
    // opens.
    if (!board || !grid) return;
    const gathering: Gathering = { viewRect: board.boundNode.worldBounds, targetPoint: board.toWorld(grid.center) };
    await showAndWait(this, gathering);
    // The board can go away while the animation runs, so it is checked again before use.
    if (!board.isValid()) return;
    board.layers.animation.playFireflyMtLightAnimation(vector);
    board.refreshGridDisplay(vector);
    await nextFramePromise();
    startGuide('checkFireflyEventAppearGuide');
  }

  private end(): void {
    const board = mainBoard();
    if (!board) return;
    board.layers.animation.removeFireflyMtLightAnimation();
    board.orders.onBoardItemChange();
    // The effect and the orders are updated in any case, but the tip appears only while the player
    // is in the board tab.
    if (BoardController.inTabBoardView()) TipsManager.instance?.show('tips_firefly05');
  }
}
