import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { PrefUtils } from '#framework/PrefUtils';
import { trackEvent } from '#framework/trackEvent';
import { MarkEnd } from '../boardMoments';
import { GameBoardBubble } from '../data/GameBoardBubble';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { ItemHelper } from '../items/ItemHelper';
import { newItem } from '../items/newItem';
import { askMark } from '../marks/markRows';
import type { MergeResult } from '../rules/MergeResult';
import { BubbleView } from '../view/bubbles/BubbleView';
import type { GameBoardView } from './GameBoardView';

const BUBBLES_WITH_VIDEO = 'user_ad_bubble_count';

/** Bubbles over the board: offered by merges, saved with the board, burst by time or by the player. */
export class BoardBubbles {
  constructor(private readonly board: GameBoardView) {}

  /** One bubble for each item, and one that an order wants. */
  make(result: MergeResult, grid: GameBoardGrid): GameBoardBubble | undefined {
    const item = result.hasBubble ? newItem(result.bubbleItemId) : undefined;
    const { boardData } = this.board;
    if (!item?.itemConfig) return undefined;
    const present = boardData.gameBubbles;
    if (result.smart && present.some(({ smart }) => smart)) return undefined;
    if (present.some((bubble) => bubble.item.itemId === item.itemId)) return undefined;
    for (const mark of result.marks.settled) {
      const second = askMark(mark.name, (event) => event.inBubble?.(mark));
      if (second) item.payload.put(second);
    }
    const bubble = new GameBoardBubble(item);
    bubble.smart = result.smart;
    bubble.position = grid.center;
    boardData.addBubble(bubble);
    if (bubble.smart) trackEvent('smart_bubble', { item_id: item.itemConfig.id });
    if (item.itemConfig.bubblePrice <= packNumber('videoUnlockPrice')) {
      PrefUtils.setInt(BUBBLES_WITH_VIDEO, PrefUtils.getInt(BUBBLES_WITH_VIDEO) + 1);
    }
    return bubble;
  }

  show(bubble: GameBoardBubble): void {
    const { board } = this;
    bubble.defaultBreakItemId = ItemHelper.curBoardBubbleBreakItemId(board.boardData.boardType) ?? '';
    const view = new BubbleView();
    view.bindNodes(board.make('game_board_bubble'), board.make('game_board_item'));
    void view.update(bubble);
    view.updateBalloonIcon();
    bubble.countdown();
    board.layers.bubble.addBubbleView(view);
  }

  /** It has burst; what it leaves falls onto the board. */
  onBreak(id: string, itemId: string | undefined): void {
    const { board } = this;
    const view = board.layers.bubble.bubbleViewWithId(id);
    const bubble = view?.bubble;
    if (!view || !bubble) return;
    // It has floated away from where it is kept.
    const { position } = view;
    bubble.addBubbleTimes(board.boardData.boardType);
    board.layers.bubble.destroyBubbleViewWithId(id);
    board.layers.animation.showItem2HouseAnim(position);
    board.boardData.removeBubbleWithId(id);
    const item = newItem(itemId);
    if (!item) return;
    const { innerItem } = bubble.item;
    if (item.itemId === innerItem?.itemId) board.marks.leave([{ item: innerItem }], MarkEnd.Taken, position);
    board.puts.putItemInBoard(item, position, { getSource: GetType.Board });
  }
}
