import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { ToolItem } from '#board/items/ToolItem';
import { MARK_NAMES, type MarkName } from '#board/marks/ItemPayload';
import { markDefinition } from '#board/marks/markDefinitions';
import { StencilMask } from '#engine/components/StencilMask';
import type { Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { waitAtMost } from '#framework/async/waitAtMost';
import { liveEventByName } from '#framework/classes/liveEventByName';
import type { NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { setLabelText } from '#framework/views/setLabelText';
import type { ItemView } from '../items/ItemView';
import { GameBoardLayer } from '../layers/GameBoardLayer';
import { type ChestCallback, ChestOpening } from './ChestOpening';
import { FrameAnimations } from './FrameAnimations';
import { IceStatusAnimation } from './IceStatusAnimation';
import { ItemFlights } from './ItemFlights';
import type { ItemViewAnimation } from './ItemViewAnimation';
import { JuicerAnimation } from './JuicerAnimation';
import type { BalloonEffects, FireflyEffects, MarkEffects } from './MarkEffects';
import { MergePrompt } from './MergePrompt';
import { ProducerMarkers } from './ProducerMarkers';
import { SandStatusAnimation } from './SandStatusAnimation';
import { SelectPrompt } from './SelectPrompt';
import type { SkeletonOnce } from './SkeletonOnce';
import { EffectTemplates, LoadedEffectTemplates } from './templates';

/** Events during which producers can give items without using up their stock. */
const FREE_PRODUCTION_EVENTS = ['WorkshopController', 'ChefController'];
const NORMAL_CHEST = 1;
/** If loading takes longer than this, the juicer works without its animation. */
const JUICER_TIMEOUT_SECONDS = 2;
const AUTO_MERGE = 'game_board_auto_merge_anim';
const BLAST_HINT = 'game_board_blast_hint_anim';
/** Used instead of a cell position if the light of `mergePrompt` is on the warehouse's button. */
const NO_CELL = { x: -1, y: -1 };

/** Plays the animations above the cells. Each helper class handles one kind of them. */
export class GameBoardAnimationLayer extends GameBoardLayer {
  private readonly frames = new FrameAnimations(this);
  private readonly flights = new ItemFlights(this);
  private readonly markers = new ProducerMarkers(this, this.frames, () => this.backNode ?? this.boundNode);
  private readonly effects: Effects = {};
  private readonly chests = new ChestOpening(this, this.frames);
  private readonly selectPrompt = new SelectPrompt(this.frames);
  private readonly mergePrompt = new MergePrompt(this, this.frames);
  private backNode: Node | undefined;
  private selectedNode: Node | undefined;
  private usePropMask: Node | undefined;
  private juicer: JuicerAnimation | undefined;

  override onInit(): void {
    this.usePropMask = this.boundNode.child('mask');
    if (this.usePropMask) this.usePropMask.active = false;
    for (const template of Object.values(EffectTemplates)) {
      const prefab = this.getPrefabWithName(template);
      if (prefab) this.frames.register(template, this.boundNode, prefab);
    }
    void this.warmUpAnimations();
  }

  override onDestroy(): void {
    this.frames.clear();
  }

  /** Sets the node for animations behind the items. Call this directly after `bindNode()`. */
  setBackNode(node: Node): void {
    this.backNode = node;
    // The light of a merge is drawn behind the items.
    const bursts = this.frames.containerOf(EffectTemplates.merged);
    if (bursts) node.addChild(bursts);
  }

  /**
   * Sets the parent node for the frame around the selected cell. This node is drawn above the items, but below their
   * symbols.
   */
  setSelectedNode(node: Node): void {
    this.selectedNode = node;
  }

  /** Loads the animations that this board needs now. */
  async warmUpAnimations(): Promise<void> {
    const { boardType } = this.boardView.boardData;
    const revealTemplate = REVEAL_TEMPLATES[boardType];
    const loads: Promise<unknown>[] = [];
    if (revealTemplate && this.gameBoardContext.gameBoard.hasInvisibleGrid())
      loads.push(this.frames.load(revealTemplate));
    const { boardGrids } = this.gameBoardContext.gameBoard;
    if (boardType === BoardType.CUP || boardGrids.some(({ item }) => item instanceof ToolItem)) {
      loads.push(this.frames.load(LoadedEffectTemplates.juicer));
    }
    for (const name of MARK_NAMES) loads.push(Promise.resolve(this.getOpenEffects(name)?.load()));
    if (FREE_PRODUCTION_EVENTS.some((name) => liveEventByName(name)?.activity?.isOnline())) {
      // Starts a little later, because `setBackNode()` may not have been called yet.
      loads.push(Promise.resolve().then(() => this.markers.loadFreeMarkers()));
    }
    await Promise.all(loads);
  }

  // Functions for items that move

  get dragItemAnimation(): ItemViewAnimation | null {
    return this.flights.dragItemAnimation;
  }

  isBoardGridItemAnimating(grid: GameBoardGrid): boolean {
    return this.flights.isBoardGridItemAnimating(grid);
  }

  isBoardGridItemDragging(grid: GameBoardGrid): boolean {
    return this.flights.isBoardGridItemDragging(grid);
  }

  landAt(grid: GameBoardGrid): void {
    this.flights.landAt(grid);
  }

  onDragItemStart(itemView: ItemView, point: Point): void {
    this.flights.onDragItemStart(itemView, point);
  }

  onDragItemMove(point: Point): boolean {
    return this.flights.onDragItemMove(point);
  }

  /** Moves the dragged item to a cell. Rejects if no item is being dragged. */
  animateDragItemViewToGrid(grid: GameBoardGrid, fast = false): Promise<void> {
    return this.flights.animateDragItemViewToGrid(grid, fast);
  }

  playDragItemViewScaleToPosition(point: Point): Promise<void> {
    return this.flights.playDragItemViewScaleToPosition(point);
  }

  destroyDragItemViewAnimation(): void {
    this.flights.destroyDragItemViewAnimation();
  }

  playItemViewAnimateTo(itemView: ItemView, from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    return this.flights.playItemViewAnimateTo(itemView, from, to);
  }

  /** Moves an item from `point` to a cell. Rejects if another item is moving from or to this cell. */
  playPutItemViewInBoardGridAnimation(itemView: ItemView, point: Point, grid: GameBoardGrid): Promise<void> {
    return this.flights.playPutItemViewInBoardGridAnimation(itemView, point, grid);
  }

  playItemViewAnimationToPosition(itemView: ItemView, start: GameBoardGrid | Point, end: Point): Promise<void> {
    return this.flights.playItemViewAnimationToPosition(itemView, start, end);
  }

  playItemViewDisappearAnimation(itemView: ItemView): void {
    void this.flights.playItemViewDisappearAnimation(itemView);
  }

  playItemViewGoneAnimation(itemView: ItemView): void {
    void this.flights.playItemViewGoneAnimation(itemView);
  }

  // Functions for short effects on a cell

  showBornAnimationAtVector(vector: Point): void {
    this.playEffect(EffectTemplates.born, vector, false);
  }

  showPromptAnimationAtVector(vector: Point): void {
    this.playEffect(EffectTemplates.prompt, vector, false);
  }

  playMergeSuccessAnimationAtVector(vector: Point): void {
    this.playEffect(EffectTemplates.merged, vector);
  }

  showSpeedUpAnimationAtVector(vector: Point): void {
    this.playEffect(EffectTemplates.speedUp, vector);
  }

  playMergeBlastAnimationAtVector(vector: Point): void {
    this.playEffect(BLAST_HINT, vector);
  }

  /** Animates the arrival of an extra item. `clip` is the `ExtraBornType` of the item. */
  showExtraBornAnimationAtVector(vector: Point, clip: string): void {
    if (!this.itemGridAt(vector)) return;
    const node = this.frames.showFrameAnimationAtVector(EffectTemplates.extraBorn, vector, true);
    if (node) void this.frames.playThenHide(EffectTemplates.extraBorn, vector, node, clip);
  }

  showAutoMergeAnimationAtVector(vector: Point, count: number): void {
    if (!this.itemGridAt(vector)) return;
    const node = this.frames.showFrameAnimationAtVector(AUTO_MERGE, vector, true);
    setLabelText(node?.find('count'), `x${count}`);
    if (node) void this.frames.playThenHide(AUTO_MERGE, vector, node, count > 1 ? 'auto_merge_other' : 'auto_merge');
  }

  /** Plays an animation where an item was stored or a bubble has burst. `point` is in board coordinates. */
  showItem2HouseAnim(point: Point): void {
    this.frames.showFrameAnimationAutoRecycleAtVector(EffectTemplates.born, point, (node) => {
      node.position = point;
    });
  }

  /** Animates a box that opens. The main board, the cups and the chef's board have different animations. */
  showBoardWoodBreakAnimationAtVector(vector: Point): void {
    const { boardType } = this.boardView.boardData;
    if (boardType === BoardType.MAIN) this.playEffect(LoadedEffectTemplates.reveal, vector);
    if (boardType === BoardType.CUP) void this.showBoardSandStatusChangeAnimationAtVector(vector);
    if (boardType === BoardType.CHEF) void this.showBoardIceStatusChangeAnimationAtVector(vector);
  }

  async showBoardSandStatusChangeAnimationAtVector(vector: Point): Promise<void> {
    await this.skeletonAt(LoadedEffectTemplates.sandReveal, vector, SandStatusAnimation)?.playSandAnimation();
  }

  async showBoardIceStatusChangeAnimationAtVector(vector: Point): Promise<void> {
    await this.skeletonAt(LoadedEffectTemplates.iceReveal, vector, IceStatusAnimation)?.playAnimation();
  }

  async showBoardJuicerAnimationAtVector(vector: Point): Promise<void> {
    // The juicer may not be loaded yet, for example if the board had no tool when it was opened.
    if (!this.frames.has(LoadedEffectTemplates.juicer)) {
      await waitAtMost(JUICER_TIMEOUT_SECONDS, 'The juicer', this.frames.load(LoadedEffectTemplates.juicer));
    }
    const grid = this.itemGridAt(vector);
    if (!grid) return;
    this.juicer ??= this.skeletonAt(LoadedEffectTemplates.juicer, vector, JuicerAnimation);
    const node = this.juicer?.node;
    if (!node) return;
    this.frames.containerOf(LoadedEffectTemplates.juicer)?.addChild(node);
    node.position = grid.rect.center;
    await this.juicer?.playJuicerAnimation();
  }

  /**
   * Opens a chest with an animation. `onChosen` receives the player's choice. If the player chooses nothing, the chest
   * stays on the board.
   */
  showCustomboxOpenAnim(vector: Point, onChosen: ChestCallback, boxType: number): void {
    const template = boxType === NORMAL_CHEST ? EffectTemplates.normalChest : EffectTemplates.rareChest;
    const grid = this.isValid() ? this.gameBoardContext.gameBoard.gridAt(vector) : undefined;
    if (grid?.isItemValid && !this.frames.shownAt(template, vector)) void this.chests.open(template, grid, onChosen);
  }

  hideFrameAnimationAtVector(template: string, vector: Point): void {
    this.frames.hideFrameAnimationAtVector(template, vector);
  }

  // Functions that highlight the selected cell, and the cell where a dragged item would merge

  showSelectPromptAnimationAtVector(vector: Point): void {
    const grid = this.itemGridAt(vector);
    if (grid) this.selectPrompt.show(grid, this.selectedNode);
  }

  hideSelectPromptAnimation(): void {
    this.selectPrompt.hide();
  }

  showMergePromptAnimationAtVector(vector: Point): void {
    const grid = this.itemGridAt(vector);
    // The light is drawn behind the items, so that both items of the merge stay visible.
    if (grid) this.mergePrompt.show(vector, grid.rect.center, this.backNode);
  }

  showMergePromptAnimationAtPosition(worldPoint: Point): void {
    if (this.isActive()) this.mergePrompt.show(NO_CELL, this.boundNode.toLocal(worldPoint));
  }

  scaleHideMergePromptAnimation(): void {
    this.mergePrompt.scaleHide();
  }

  hideMergePromptAnimation(): void {
    this.mergePrompt.hide();
  }

  // Functions for the markers of producers

  refreshProduceAnimationAtVector(vector: Point): void {
    this.markers.refreshProduceAnimationAtVector(vector);
  }

  hideProduceAnimationAtVector(vector: Point): void {
    this.markers.hideProduceAnimationAtVector(vector);
  }

  showNoCDProduceAnimationAtVector(vector: Point): boolean {
    return this.markers.showNoCDProduceAnimationAtVector(vector);
  }

  hideNoCDProduceAnimationAtVector(vector: Point): void {
    this.markers.hideNoCDProduceAnimationAtVector(vector);
  }

  // Functions for the effects of all marks

  refreshEffectsAt(vector: Point): void {
    for (const name of MARK_NAMES) this.effects[name]?.refreshAt(vector);
  }

  hideEffectsAt(vector: Point): void {
    for (const name of MARK_NAMES) this.effects[name]?.hideAt(vector);
  }

  /** Shows the effect of a mark that the item in this cell has just got. */
  showEffectAt(name: MarkName, vector: Point): void {
    this.effects[name]?.appearAt?.(vector);
  }

  removeClosedEffects(): void {
    for (const name of MARK_NAMES) if (!markDefinition(name)?.rules()?.isPlayable) this.effects[name]?.remove?.();
  }

  // Functions for the effects of the naughty balloon

  async showLimitBalloonAnimationAtVector(vector: Point): Promise<void> {
    await this.effects.balloon?.appearAt(vector);
  }

  refreshLimitBalloonAnimation(vector: Point): void {
    this.effects.balloon?.refreshAt(vector);
  }

  restartLimitBalloonAnimationCounting(vector: Point): void {
    this.effects.balloon?.restartAt(vector);
  }

  async playLimitBalloonDisappearAnimation(vector: Point): Promise<void> {
    await this.effects.balloon?.disappearAt(vector);
  }

  hideLimitBalloonAnimation(vector: Point): void {
    this.effects.balloon?.hideAt(vector);
  }

  removeLimitBalloonAnimation(): void {
    this.effects.balloon?.remove();
  }

  async playLimitBalloonRunAwayAnimationTo(vector: Point): Promise<void> {
    await this.effects.balloon?.runAwayTo(vector);
  }

  stopLimitBalloonFlight(): void {
    this.effects.balloon?.stopFlight();
  }

  // Functions for the effects of the fireflies

  async playFireflyAnimationFlyFromTo(from: GameBoardGrid, to: GameBoardGrid): Promise<void> {
    await this.effects.firefly?.flyFromTo(from, to);
  }

  async playFireflyHideAnimation(vector: Point): Promise<void> {
    await this.effects.firefly?.fadeAt(vector);
  }

  playFireflyMtLightAnimation(vector: Point): void {
    this.effects.firefly?.producerLight.appearAt(vector);
  }

  refreshFireflyMtLightAnimation(vector: Point): void {
    this.effects.firefly?.producerLight.refreshAt(vector);
  }

  refreshFireflyBottleLightAnimation(vector: Point): void {
    this.effects.firefly?.bottleLight.refreshAt(vector);
  }

  hideFireflyMtLightAnimation(vector: Point): void {
    this.effects.firefly?.producerLight.hideAt(vector);
  }

  hideFireflyBottleLightAnimation(vector: Point): void {
    this.effects.firefly?.bottleLight.hideAt(vector);
  }

  removeFireflyMtLightAnimation(): void {
    this.effects.firefly?.producerLight.remove();
  }

  removeFireflyBottleLightAnimation(): void {
    this.effects.firefly?.bottleLight.remove();
  }

  // Functions that darken the board, except for the possible targets of a dragged prop

  showPropItemUseMask(...rects: Rect[]): void {
    const { usePropMask } = this;
    const mask = usePropMask?.getComponent(StencilMask);
    if (!usePropMask || !mask) return;
    // Draws the dark area below the dragged prop.
    usePropMask.siblingIndex = 0;
    usePropMask.active = true;
    const { x, y } = usePropMask.position;
    mask.shapes = rects.map((rect) => ({
      kind: 'rect',
      x: rect.x - x,
      y: rect.y - y,
      width: rect.width,
      height: rect.height,
      radius: 10,
    }));
  }

  hidePropItemUseMask(): void {
    if (this.usePropMask) this.usePropMask.active = false;
  }

  /** Returns the effects of a mark. undefined if its event is closed or has no effects. */
  private getOpenEffects(name: MarkName): MarkEffects | undefined {
    const event = markDefinition(name);
    const eventRun = event?.rules()?.activity;
    if (!event?.effects || !eventRun?.isOnline() || eventRun.isOnlineButClose()) return undefined;
    if (!this.effects[name]) Object.assign(this.effects, { [name]: new event.effects(this, this.frames) });
    return this.effects[name];
  }

  private playEffect(template: string, vector: Point, needsItem = true): void {
    const grid = this.isActive() ? this.gameBoardContext.gameBoard.gridAt(vector) : undefined;
    if (!grid || (needsItem && !grid.isItemValid)) return;
    this.frames.showFrameAnimationAutoRecycleAtVector(template, vector);
  }

  private itemGridAt(vector: Point): GameBoardGrid | undefined {
    const grid = this.isActive() ? this.gameBoardContext.gameBoard.gridAt(vector) : undefined;
    return grid?.isItemValid ? grid : undefined;
  }

  private skeletonAt<T extends SkeletonOnce>(template: string, vector: Point, View: NewClass<T>): T | undefined {
    const grid = this.itemGridAt(vector);
    const node = grid && this.frames.dequeueSingle(template);
    if (!node) return undefined;
    node.position = grid.rect.center;
    const view = new View(this);
    view.bindNode(node);
    return view;
  }
}

/** The effects of live events, by the names of their marks. An entry is added when its event is open. */
interface Effects extends Partial<Readonly<Record<MarkName, MarkEffects>>> {
  readonly balloon?: BalloonEffects;
  readonly firefly?: FireflyEffects;
}

const REVEAL_TEMPLATES: { readonly [type in BoardType]?: string } = {
  [BoardType.MAIN]: LoadedEffectTemplates.reveal,
  [BoardType.CHEF]: LoadedEffectTemplates.iceReveal,
  [BoardType.CUP]: LoadedEffectTemplates.sandReveal,
};
