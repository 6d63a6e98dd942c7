import { GetType } from '#data/enums/GetType';
import { LeaveReason } from '../boardMoments';
import type { GameBoardBubble } from '../data/GameBoardBubble';
import { ItemHelper } from '../items/ItemHelper';
import { newItem } from '../items/newItem';
import { BubbleView } from '../view/bubbles/BubbleView';
import type { GameBoardView } from './GameBoardView';

/** Shows the bubbles above the board, and removes them when they burst. */
export class BoardBubbles {
  constructor(private readonly board: GameBoardView) {}

  show(bubble: GameBoardBubble): void {
    const { board } = this;
    bubble.defaultBreakItemId = ItemHelper.curBoardBubbleBreakItemId(board.boardData.boardType) ?? '';
    const view = new BubbleView();
    view.bindNodes(board.createNode('game_board_bubble'), board.createNode('game_board_item'));
    view.update(bubble);
    view.updateBalloonIcon();
    bubble.countdown();
    board.layers.bubble.addBubbleView(view);
  }

  /** Called when a bubble has burst. Removes the bubble, and gives the player the item `itemId`. */
  onBreak(id: string, itemId: string | undefined): void {
    const { board } = this;
    const bubble = board.boardData.gameBubbles.find((each) => each.id === id);
    if (!bubble) return;
    // Uses the position on the screen if possible, because the bubble may have moved away from its saved position.
    const { position } = board.layers.bubble.bubbleViewWithId(id) ?? bubble;
    bubble.addBubbleTimes(board.boardData.boardType);
    board.layers.bubble.destroyBubbleViewWithId(id);
    board.layers.animation.showItem2HouseAnim(position);
    board.boardData.removeBubbleWithId(id);
    const item = newItem(itemId);
    if (!item) return;
    const { innerItem } = bubble.item;
    if (item.itemId === innerItem?.itemId)
      board.marks.reportLeaving([{ item: innerItem }], LeaveReason.Taken, position);
    board.puts.putItemInBoard(item, position, { getSource: GetType.Board });
  }
}
