import { guideManager, startGuide } from '#common/guides';
import { packNumber } from '#config/packNumber';
import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { randomElement } from '#framework/lists';
import { TimerManager } from '#framework/TimerManager';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { ItemType } from '../items/ItemDefine';
import { orderManager } from '../orders';
import type { GameBoardView } from './GameBoardView';

/** Stars wait for whoever hands it in: beside it, nothing else speaks. */
const READY_ORDER_GUIDE = 'checkCompleteTaskGuide';
/** The first of these that has something to say speaks. */
const IDLE_GUIDES = [
  'checkBuildRoomPromptGuide',
  'checkWareHouseGuide',
  'checkBoardMergeGuide',
  'checkBoardBornGuide',
  'checkFireflyFullBottleClickGuide',
  'checkChefTaskGuide',
  'checkChefGuide',
];
/** Their rows: nothing else would end them. The last one shows how to cook. */
const PROMPT_GUIDES = ['210031', '210032', '210033', '210034', '210035', '220089'];
const PROMPTED_TYPES: ReadonlySet<number> = new Set([ItemType.Merge, ItemType.Resource]);

/** Helps a player who has not touched the board for a while: two that would merge lean towards each other. */
export class IdlePrompts {
  private promptTimer = 0;
  /** A new one ends the cycles of the one before. */
  private round = 0;

  constructor(private readonly board: GameBoardView) {}

  get delay(): number {
    return this.board.boardData.boardType === BoardType.CHEF ? packNumber('chefHintAfter') : 3;
  }

  restartTimer(): void {
    this.cancel();
    this.promptTimer = Entry.getManager(TimerManager)?.delayCall(this.delay, () => this.prompt()) ?? 0;
  }

  cancel(): void {
    if (this.promptTimer) Entry.getManager(TimerManager)?.cancel(this.promptTimer);
    this.promptTimer = 0;
    engine.touches.screen.offAll(this);
    this.stop();
    this.endGuides();
  }

  endGuides(): void {
    for (const id of PROMPT_GUIDES) guideManager()?.finishGuideById(id);
  }

  /** Several of one kind that would merge, and that nobody waits for. */
  findPromptGrids(): readonly GameBoardGrid[] {
    const { boardData, gameBoard } = this.board;
    const wanted = new Set(orderManager()?.getAllNeedItemIds(boardData.boardType));
    const groups = new Map<string, GameBoardGrid[]>();
    for (const grid of gameBoard.boardGrids) {
      const row = grid.isItemValid ? grid.item?.itemConfig : undefined;
      if (!row || grid.item?.isInvisible || grid.item?.isTopOfTheLine) continue;
      if (wanted.has(row.id) || !PROMPTED_TYPES.has(row.isCreator)) continue;
      const group = groups.get(row.id);
      if (group) group.push(grid);
      else groups.set(row.id, [grid]);
    }
    const mergeable = [...groups.values()].filter((grids) => grids.length > 1 && !grids.every((grid) => grid.isSealed));
    return randomElement(mergeable) ?? [];
  }

  private prompt(): void {
    const { board } = this;
    this.promptTimer = 0;
    if (!board.node?.activeInHierarchy) return;
    if (Entry.getController('StoreViewController')?.isViewVisible) return;
    const orderSpeaks = startGuide(READY_ORDER_GUIDE);
    // Also a touch beside the board answers it: an order handed in, a page turned.
    if (orderSpeaks || IDLE_GUIDES.some(startGuide))
      engine.touches.screen.once(TouchEvent.Start, this.restartTimer, this);
    if (orderSpeaks) return;
    void this.animatePairs();
    for (const { vector } of board.gameBoard.boardGrids.filter((grid) => grid.isItemUnlockBoxProduce)) {
      board.layers.item.itemAt(vector)?.promptJump();
    }
  }

  private async animatePairs(): Promise<void> {
    const round = ++this.round;
    // Nobody sees them while another page lies in front.
    while (round === this.round && this.board.node?.activeInHierarchy) {
      const pair = choosePair(this.findPromptGrids());
      if (!pair) return;
      const [a, b] = pair;
      const { item } = this.board.layers;
      await Promise.all([item.itemAt(a.vector)?.promptNear(b), item.itemAt(b.vector)?.promptNear(a)]);
    }
  }

  private stop(): void {
    this.round++;
    for (const view of this.board.layers.item.itemViews) view.stopPrompt();
  }
}

/** A sealed one leans towards a free one. */
function choosePair(grids: readonly GameBoardGrid[]): readonly [GameBoardGrid, GameBoardGrid] | undefined {
  const free = grids.filter((grid) => !grid.isSealed);
  const first = randomElement(free);
  const sealed = grids.filter((grid) => grid.isSealed);
  const second = randomElement(sealed.length > 0 ? sealed : free.filter((grid) => grid !== first));
  return first && second ? [first, second] : undefined;
}
