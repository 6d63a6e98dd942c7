/*
 * Shows one merge board and connects its data, rules, drawing layers and gestures. `onInit` sizes
 * the grid, creates the rules and layers, and starts `build`, which adds the cells over several
 * frames and sets `hadInit` once the rows exist. Gestures and item requests are passed on to
 * helpers that hold a reference to this view and so share its board data, selection and layers.
 * When the view opens or refreshes, `showCurrentBoard` checks whether the data or the grid array
 * were replaced and reconnects everything that was drawn from the old ones.
 */
import { startGuide } from '#common/guides';
import { BoardThemeModel } from '#config/generated/models';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { Point, Rect, Size } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { Tween } from '#engine/Tween';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { AudioManager } from '#framework/sound/AudioManager';
import { nextFramePromise } from '#framework/utils/GameUtils';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { boardChanged, boardFocused, startEventGuide } from '../boardMoments';
import type { BaseBoardData } from '../data/BaseBoardData';
import { BoardGridMargin, BoardGridPadding, BoardSize } from '../grid/BoardSizes';
import type { GameBoard } from '../grid/GameBoard';
import type { GameBoardContext } from '../grid/GameBoardContext';
import type { GameBoardGrid } from '../grid/GameBoardGrid';
import { BoxProduceItem } from '../items/BoxProduceItem';
import type { GridChangeSource } from '../items/ItemDefine';
import { BoardController } from '../registry/BoardController';
import { BoardRules } from '../rules/BoardRules';
import type { MergeResult } from '../rules/MergeResult';
import type { BoardInPlay } from '../rules/moves/BoardInPlay';
import type { PutResult } from '../rules/PutResult';
import { CustomBGType } from '../view/cells/CustomBGType';
import type { BoardOwner } from '../view/layers/BoardOwner';
import type { GameBoardItemLayer } from '../view/layers/GameBoardItemLayer';
import { BoardBubbles } from './BoardBubbles';
import { BoardCells } from './BoardCells';
import { BoardDrags } from './BoardDrags';
import { BoardEvents } from './BoardEvents';
import { BoardGuideQueries } from './BoardGuideQueries';
import { BoardLayers } from './BoardLayers';
import { BoardMarks } from './BoardMarks';
import { BoardMerges } from './BoardMerges';
import { BoardOrders, type TakenItem, type TakePair, type TakeRequest } from './BoardOrders';
import type { BoardPage } from './BoardPage';
import { BoardProductions } from './BoardProductions';
import { BoardPuts, type PutOptions, type PutRequest } from './BoardPuts';
import { BoardSelection } from './BoardSelection';
import type { BoardGestures } from './GameBoardTouchLayer';
import { IdlePrompts } from './IdlePrompts';
import type { ItemDataProvider } from './ItemDataProvider';
import { MergeChain } from './MergeChain';
import { SelectionActions } from './SelectionActions';

/** Sounds that are loaded in advance, so that they play without a delay. */
const EARLY_SOUNDS = [
  AudioPath.CHOOSE,
  AudioPath.ITEM_PUT,
  AudioPath.SFX_BASKET,
  AudioPath.SFX_COLLECTITEM1,
  AudioPath.SFX_COLLECTITEM2,
  AudioPath.SFX_COLLECTITEM3,
  AudioPath.SFX_BLOCKERTREATBOX,
  AudioPath.SFX_CANDO,
];

/**
 * The view of a merge board. The rules decide what a gesture does, and the view shows the result. Helper classes such
 * as `BoardDrags` do most of the work.
 */
export class GameBoardView extends ChildView implements BoardOwner, BoardGestures, GameBoardContext, BoardInPlay {
  /**
   * While a page is set, its `boardData` takes precedence over the data given to the constructor
   * the next time `showCurrentBoard` runs.
   */
  boardPage: BoardPage | undefined;
  /**
   * The helpers receive the view while it is still being constructed. Their constructors must not
   * read `layers` or `rules`, because those getters throw until `onInit` has run.
   */
  readonly cells = new BoardCells(this);
  readonly selection = new BoardSelection(this);
  readonly productions = new BoardProductions(this);
  readonly actions = new SelectionActions(this);
  readonly drags = new BoardDrags(this);
  readonly merges = new BoardMerges(this);
  readonly mergeChain = new MergeChain(this);
  readonly puts = new BoardPuts(this);
  readonly orders = new BoardOrders(this);
  readonly prompts = new IdlePrompts(this);
  readonly bubbles = new BoardBubbles(this);
  readonly marks = new BoardMarks(this);
  readonly guides = new BoardGuideQueries(this);
  /**
   * Rules and layers are stored together, so either both exist or neither does.
   */
  private createdParts: { readonly layers: BoardLayers; readonly rules: BoardRules } | undefined;
  /**
   * Becomes true when all rows of cells have been created, which is some frames after `onInit`
   * returns. Collecting, automatic production and the bubbles of a replaced board wait for it.
   */
  private hadInit = false;
  private unsubscribeSelection: (() => void) | undefined;

  /**
   * The grid array that the cells were last laid out from. It is compared by identity, which
   * reveals a reset that keeps the same data object but creates new grids.
   */
  private shownGrids: readonly GameBoardGrid[] = [];

  constructor(
    parentView: BaseView,
    private shownData: BaseBoardData,
  ) {
    super(parentView);
  }

  /**
   * The grid is laid out before the rules and layers are created. `createdParts` is assigned only
   * after both constructors have returned, so neither constructor may read `rules` or `layers`
   * from this view.
   */
  override onInit(): void {
    // The height follows from the node's width, so the width must be final before this line.
    this.boundNode.height = this.boardHeight;
    this.layOutCells();
    this.createdParts = { rules: new BoardRules(this), layers: new BoardLayers(this, this) };
    new BoardEvents(this).listen();
    const selection = this.rules.touch.selectVectorSignal.subscribe((vector) => {
      if (vector) this.layers.animation.showSelectPromptAnimationAtVector(vector);
      else this.layers.animation.hideSelectPromptAnimation();
    });
    // Kept as a closure so that `onDestroy` can skip it if `onInit` never ran.
    this.unsubscribeSelection = () => selection.unsubscribe();
    this.orders.refreshTasks();
    Entry.getManager(AudioManager)?.prepare(...EARLY_SOUNDS);
    // Not awaited, so the view can open while rows are still missing. Code that needs the cells
    // has to check `hadInit`.
    void this.build();
  }

  override onOpen(): void {
    // This comes before `enterBoard` because it can replace `shownData`, and the board has to be
    // entered with the type of the current data.
    const isAnother = this.showCurrentBoard();
    BoardController.enterBoard(this.boardData.boardType, this);
    // While the rows are still being created, no refresh is needed here, because `build` refreshes
    // all cells when it has finished them.
    if (isAnother && this.hadInit) this.showCells();
    this.layers.touch.blocksBeneath = BoardController.coversOtherBoards(this);
    this.onUncovered();
  }

  override onClose(): void {
    BoardController.exitBoard(this.boardData.boardType);
    this.prompts.cancel();
  }

  /** Called when the player has opened another board, which can cover this one. */
  onCovered(): void {
    this.prompts.cancel();
    // A covered board no longer accepts touches, so an item that is being dragged is put back now
    // instead of waiting for the end of the gesture.
    this.drags.returnDraggedItem();
  }

  /** Called when the board has opened, or when the board above it has closed. */
  onUncovered(): void {
    this.prompts.restartTimer();
    // Does nothing if the board opens before its rows are complete. `build` makes the same call
    // later.
    this.tryAutoProduceItemBorn();
  }

  override onActive(): void {
    // The check lets this run before `onInit`, when the getters for the rules and layers would
    // still throw.
    if (this.createdParts) this.drags.returnDraggedItem();
  }

  override onDestroy(): void {
    // A delayed call from `checkCollectItems` may still be waiting. Without a page it does
    // nothing.
    this.boardPage = undefined;
    this.unsubscribeSelection?.();
    BoardController.unregisterView(this);
  }

  /** Starts a tutorial if one is possible, and calls the listeners of `boardFocused`. */
  onFocusEnd(): void {
    const guides = [
      'checkStoreGuide',
      'checkForceWareHouseGuide',
      'checkFirstTaskGuide',
      'checkFirstBuildRoomGuide',
      'checkUnclaimedItemGuide',
      'checkBuildRoomGuide',
    ];
    const { boardType } = this.boardData;
    // The order of the list is the priority: `some` stops at the first guide that starts, so later
    // ones aren't tried. The event guide is asked for only if none started, while `boardFocused`
    // is emitted in either case.
    if (!guides.some(startGuide)) startEventGuide.ask(boardType);
    boardFocused.emit(boardType);
  }

  onGridChange(source: GridChangeSource): void {
    boardChanged.emit(source, this.boardData.boardType);
  }

  get layers(): BoardLayers {
    return this.parts.layers;
  }

  get rules(): BoardRules {
    return this.parts.rules;
  }

  get itemLayer(): GameBoardItemLayer {
    return this.layers.item;
  }

  /**
   * The object can change when the board opens or refreshes, so read it again instead of keeping a
   * reference.
   */
  get boardData(): BaseBoardData {
    return this.shownData;
  }

  get gameBoard(): GameBoard {
    return this.boardData.gameBoard;
  }

  get boardSize(): Size {
    return BoardSize;
  }

  get boardGridMargin(): number {
    return BoardGridMargin;
  }

  get boardGridPadding(): number {
    return BoardGridPadding;
  }

  get boardGridSize(): Size {
    return { width: this.gridWidth, height: this.gridWidth };
  }

  /**
   * The width left after the margins between columns and the padding on both sides, divided by the
   * columns. For example, with a node width of 750, 7 columns, a margin of 5 and a padding of 10,
   * it is (750 - 30 - 20) / 7 = 100.
   */
  get gridWidth(): number {
    const { width } = this.boardSize;
    return (this.boundNode.width - this.boardGridMargin * (width - 1) - 2 * this.boardGridPadding) / width;
  }

  /**
   * The reverse of the calculation in `gridWidth`, applied to rows. Cells 100 wide in 9 rows, with
   * a margin of 5 and a padding of 10, give 900 + 40 + 20 = 960.
   */
  get boardHeight(): number {
    const { height } = this.boardSize;
    return this.gridWidth * height + (height - 1) * this.boardGridMargin + 2 * this.boardGridPadding;
  }

  /**
   * The look used by boards other than the main one, and the look that every board returns to
   * before a theme is applied to new data.
   */
  get backgroundType(): CustomBGType {
    return CustomBGType.NORMAL;
  }

  get selectBoardGrid(): GameBoardGrid | undefined {
    return this.selection.grid;
  }

  /** True if the board is visible and no other board covers it. */
  get isInPlay(): boolean {
    return this.isActive() && !BoardController.isCovered(this);
  }

  get isBoardFull(): boolean {
    return this.gameBoard.isFull;
  }

  get hasBoxBeingUnlock(): boolean {
    return this.gameBoard.hasBoxBeingUnlock || this.hasBoxBeingUnlockInWare;
  }

  get hasBoxBeingUnlockInWare(): boolean {
    // Missing player data or a missing list counts as empty, so the result is then false.
    const { wareHouseDatas = [], vipWareHouseDatas = [] } = PlayerManager.instance?.userData.unclaimedData ?? {};
    return [...wareHouseDatas, ...vipWareHouseDatas].some(
      ({ itemData }) => itemData instanceof BoxProduceItem && itemData.isUnlocking,
    );
  }

  isMainBoard(): boolean {
    return this.boardData.boardType === BoardType.MAIN;
  }

  indexForGrid({ vector }: GameBoardGrid): number {
    return this.gameBoard.transformVectorToIndex(vector);
  }

  addToReceivedItems(itemId: string, source: GetType): void {
    // Adding the item doesn't count as an action of the player, because it also happens automatically, for example when
    // a bubble bursts.
    unsentPlay.ignoreDuring(() => PlayerManager.instance?.userData.unclaimedData.addItem(itemId, source));
  }

  /** Converts board coordinates to world coordinates. */
  toWorld(point: Point): Point {
    return this.boundNode.toWorld(point);
  }

  convertWorldPositionToLocal(point: Point): Point {
    return this.boundNode.toLocal(point);
  }

  /** Creates a node from one of the board's prefabs. */
  createNode(name: string): Node {
    const prefab = this.getPrefabWithName(name);
    if (!prefab) throw new Error(`The board has no template "${name}".`);
    return instantiate(prefab);
  }

  refresh(): void {
    this.showCurrentBoard();
    this.showCells();
  }

  refreshGridItems(...vectors: readonly Point[]): void {
    this.cells.refreshItems(vectors);
  }

  refreshGridDisplay(...vectors: readonly Point[]): void {
    this.cells.refreshGridDisplay(vectors);
  }

  /** Changes the look of the cells on the main board. Other boards keep their own look. */
  onChangeItemBg(type: CustomBGType): void {
    this.setBackGroundLayerGridType(this.isMainBoard() ? type : this.backgroundType);
  }

  setBackGroundLayerGridType(type: CustomBGType): void {
    this.cells.changeBackground(type);
  }

  /** Called when the animation of a merge has ended. Boards of events can override it. */
  onMergeResult(_result: MergeResult): void {}

  /** Boards of events can return their own animation for moving items. */
  getItemFlayAnimation(_node: Node, _target: Point): Tween<Node> | undefined {
    return undefined;
  }

  /**
   * Unlike `isInPlay`, this doesn't check whether the view is active.
   */
  acceptsTouches(): boolean {
    return !BoardController.isCovered(this);
  }

  onTouch(point: Point): void {
    // A touch ends a running merge chain before the selection reacts to it.
    this.mergeChain.stop();
    this.selection.onTouch(point);
  }

  canDoubleClick(point: Point): boolean {
    // The second tap must hit the cell that is already selected. A point outside the cells gives
    // no grid, and the result is false.
    const grid = this.gameBoard.touchTest(point);
    return !!grid?.equalTo(this.selection.grid) && !grid.isYuanXiaoAutoSubmit;
  }

  onDoubleClick(first: Point, second: Point): void {
    this.orders.onDoubleClick(first, second);
  }

  selectBoardGridInPosition(point: Point, isFree = false): void {
    this.selection.select(this.gameBoard.touchTest(point), isFree);
  }

  onDragStart(start: Point): void {
    this.drags.start(start);
  }

  onDragMove(start: Point, current: Point): void {
    this.drags.move(start, current);
  }

  onDragEnd(start: Point, end: Point): void {
    // `endAsTap` returns true if it has dealt with the release as a tap. Only otherwise is the
    // gesture finished as a drag.
    if (!this.drags.endAsTap(start, end)) this.drags.end(start, end);
  }

  onDragCancel(start: Point): void {
    // A cancelled drag ends at the point where it began. It skips `endAsTap`, so cancelling never
    // counts as a tap.
    this.drags.end(start, start);
  }

  /**
   * Creates an item, and puts it on the board or in the received items. `from` is a cell, or a position in board
   * coordinates.
   */
  putItemInBoardById(itemId: string, from: GameBoardGrid | Point, options?: PutOptions): PutResult {
    return this.puts.putItemInBoardById(itemId, from, options);
  }

  putSealedItemInBoardById(itemId: string, from: GameBoardGrid | Point, options?: PutOptions): PutResult {
    return this.puts.putSealedItemInBoardById(itemId, from, options);
  }

  putItemInBoardInsteadOfEvent(request: PutRequest, source?: GetType): PutResult {
    return this.puts.putItemInBoardInsteadOfEvent(request, source);
  }

  canTakeItems(...requests: readonly TakeRequest[]): boolean {
    return this.orders.canTakeItems(requests);
  }

  takeItemsFromBoard(...requests: readonly TakeRequest[]): Promise<void> {
    return this.orders.takeItemsFromBoard(requests);
  }

  getLegalItemsByInfo(...requests: readonly TakeRequest[]) {
    return this.orders.getLegalItemsByInfo(requests);
  }

  flyGridToPos(pairs: readonly TakePair[], grids: readonly GameBoardGrid[]): Promise<void> {
    return this.orders.flyGridToPos(pairs, grids);
  }

  unselect(grids: readonly GameBoardGrid[]): void {
    this.orders.unselect(grids);
  }

  showTaken(items: readonly TakenItem[]): Promise<void> {
    return this.orders.showTaken(items);
  }

  flyWareItemToPos(...requests: readonly TakeRequest[]): Promise<void> {
    return this.orders.flyWareItemToPos(requests);
  }

  /**
   * Can return undefined instead of a promise, so check the result before chaining on it.
   */
  takeLineItemsFromBoard(lines: readonly string[], to: Point): Promise<unknown> | undefined {
    return this.orders.takeLineItemsFromBoard(lines, to);
  }

  saleItemWithProvider(provider: ItemDataProvider): void {
    this.actions.sell(provider);
  }

  consumeItemWithProvider(provider: ItemDataProvider): void {
    this.actions.consume(provider);
  }

  useResourceItemWithProvider(provider: ItemDataProvider): void {
    this.actions.useResource(provider);
  }

  unlockItemWithProvider(provider: ItemDataProvider): void {
    this.actions.unlock(provider);
  }

  speedUpItemWithProvider(provider: ItemDataProvider, seconds?: number): void {
    this.actions.speedUp(provider, seconds);
  }

  gridRectAt(vector: Point): Rect {
    return this.guides.gridRectAt(vector);
  }

  hasItemIdInBoard(itemId: string): boolean {
    return this.gameBoard.hasItemIdInBoard(itemId);
  }

  checkCollectItems(): void {
    // Requests made before the rows exist are dropped, and `build` makes one itself afterwards.
    // The page is looked up when the half second is over, not when the call is made.
    if (this.hadInit) this.delayCall(0.5, () => this.boardPage?.checkCollectItems());
  }

  private get parts() {
    if (!this.createdParts) throw new Error('The board has no layers before it is bound to its node.');
    return this.createdParts;
  }

  /** Creates one row of cells in each frame, so that the game doesn't freeze. */
  private async build(): Promise<void> {
    for (let row = 0; row < this.boardSize.height; row++) {
      this.cells.createRow(row);
      await nextFramePromise();
      // The view may have been destroyed during the wait. Returning here leaves `hadInit` false,
      // so nothing else is started on it.
      if (!this.isValid()) return;
    }
    // Must be set before the calls below, since `checkCollectItems` and `tryAutoProduceItemBorn`
    // return at once while it is false.
    this.hadInit = true;
    // An error in one of these steps skips the remaining ones, but it is logged and the bubbles
    // below are still shown.
    try {
      this.checkCollectItems();
      this.tryAutoProduceItemBorn();
      this.applyTheme();
      await this.cells.refreshAll();
      this.layers.machine?.refreshMachines();
      await this.layers.activityIcon.refresh();
    } catch (error) {
      Logger.error('The cells of the board could not be shown completely.', error);
    }
    // Reads the current `boardData`, so if the data were replaced while the rows were being
    // created, the bubbles of the new data appear.
    for (const bubble of this.boardData.gameBubbles) this.bubbles.show(bubble);
  }

  private applyTheme(): void {
    const theme = BoardThemeModel.getModelById(PlayerManager.instance?.userData.themeData.currentBoardTheme ?? '');
    // If no theme is found, the cells keep their look. `onChangeItemBg` ignores the theme's type
    // on boards other than the main one.
    if (theme) this.onChangeItemBg(theme.GridType);
  }

  private layOutCells(): void {
    // Data that are already initialized are kept, so laying out the cells again doesn't start the
    // board afresh. The sizes are set every time.
    if (!this.gameBoard.isInit) this.shownData.initBoardData();
    this.gameBoard.initBoardSize(this.boardSize, this.boardGridSize, this.boardGridMargin, this.boardGridPadding);
    this.shownGrids = this.gameBoard.boardGrids;
  }

  private showCells(): void {
    this.cells.refreshAll().catch((error: unknown) => Logger.error('The board could not be refreshed.', error));
  }

  /** If the board data were replaced or reset, connects the layers to the current data and returns true. */
  private showCurrentBoard(): boolean {
    const data = this.boardPage?.boardData ?? this.shownData;
    // Both checks are needed: the page may supply another data object, or the same object may have
    // received a new grid array.
    if (data === this.shownData && this.gameBoard.boardGrids === this.shownGrids) return false;
    // The drag animation, selection and bubbles refer to the old grids, so they are cleared before
    // `shownData` changes and the getters start to return the new board.
    this.layers.animation.destroyDragItemViewAnimation();
    this.selection.reset();
    this.layers.bubble.clear();
    this.shownData = data;
    // Creates or fetches the grids of the new data, and must therefore come before the cells are
    // bound to them.
    this.layOutCells();
    this.cells.bindToCurrentBoard();
    this.layers.machine?.refreshMachines();
    // Resets the look first, because `applyTheme` changes nothing when it finds no theme and the
    // previous look would remain.
    this.setBackGroundLayerGridType(this.backgroundType);
    this.applyTheme();
    void this.layers.activityIcon.refresh();
    // Before the rows are complete, the bubbles are left to the end of `build`.
    if (this.hadInit) for (const bubble of data.gameBubbles) this.bubbles.show(bubble);
    return true;
  }

  private tryAutoProduceItemBorn(): void {
    if (!this.hadInit) return;
    this.productions.tryAutoProduceAtGrids(...this.gameBoard.boardGrids.filter((grid) => grid.isItemCanAutoProduce));
  }
}
