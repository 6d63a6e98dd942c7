/*
 * Keeps one view per machine type and connects it with the board's cells, touches and selection.
 * `refreshMachines()` finds the cells of each machine, then places its view again or loads it
 * first; a finished load calls `refreshMachines()` once more, which does the placing. Touches and
 * dropped items are matched to a machine by its rectangle and passed to the view, which changes
 * the machine's data. The selected machine is reported to the board page, and reported again after
 * a change so that the page gets its current state.
 */
import { BaseMachineBoardData } from '#board/data/BaseMachineBoardData';
import type { GameBoardContext } from '#board/grid/GameBoardContext';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { GridChangeSource, type MachineType } from '#board/items/ItemDefine';
import { MachineItem } from '#board/items/MachineItem';
import type { BaseMachineData } from '#board/machines/BaseMachineData';
import type { GameBoardView } from '#board/screen/GameBoardView';
import type { MachineLayer } from '#board/screen/MachineLayer';
import { GameBoardLayer } from '#board/view/layers/GameBoardLayer';
import type { Point } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { retryUntilLoaded } from '#framework/assets/retryUntilLoaded';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChefMachineView } from './ChefMachineView';

/** Shows the machines on the kitchen's board, and handles touches and the selection of a machine. */
@registerClass('GameBoardMachineLayer')
export class GameBoardMachineLayer extends GameBoardLayer implements MachineLayer {
  private readonly views = new Map<MachineType, ChefMachineView>();
  /**
   * Types whose prefab is being loaded. They have no entry in `views` yet, so without this set
   * another refresh would load them twice.
   */
  private readonly loadingTypes = new Set<MachineType>();
  private selected: ChefMachineView | undefined;

  constructor(
    private readonly board: GameBoardView,
    context: GameBoardContext,
  ) {
    super(board, context);
  }

  override onInit(): void {
    // The event names one machine, but all of them are checked, which also catches dishes that
    // found no space earlier.
    this.addEventListener(EventName.MACHINE_AUTO_TAKE, () => this.takeDishes());
  }

  get machineViews(): readonly ChefMachineView[] {
    return [...this.views.values()];
  }

  /**
   * Returns undefined until the machine's prefab has loaded.
   */
  machineWithType(type: MachineType): ChefMachineView | undefined {
    return this.views.get(type);
  }

  refreshMachines(): void {
    const { boardData } = this.board;
    if (!(boardData instanceof BaseMachineBoardData)) return;
    for (const [type, grids] of this.cellsOfMachines()) {
      const machine = boardData.getMachineData(type);
      const view = this.views.get(type);
      if (view) view.initView(machine, grids);
      else void this.addMachine(type, machine);
    }
    // Dishes that were finished before this refresh, such as while the player was away, are moved
    // now.
    this.takeDishes();
  }

  onTouch(point: Point): boolean {
    const view = this.touchTest(point);
    if (!view) return false;
    this.board.selection.resetGrid();
    // The slots are tested in world coordinates, while `rect` and `point` use those of the board.
    // A touch that returns no ingredient counts as a tap on the machine itself.
    if (view.onTouchSlot(this.board.toWorld(point))) this.clearSelectMachine();
    else this.clickMachine(view);
    return true;
  }

  tryPut(grid: GameBoardGrid, point: Point): boolean {
    const view = this.touchTest(point);
    return view !== undefined && this.putItemToMachine(grid, view);
  }

  /**
   * Puts the item of this cell into the machine, with an animation, and selects the machine. Returns false if the
   * machine does not accept the item.
   */
  putItemToMachine(grid: GameBoardGrid, view: ChefMachineView): boolean {
    const { board } = this;
    // `putItemIn()` comes last because it changes the machine and shows the reason for a refusal.
    // The cell is cleared only after it has succeeded, so a refused item stays on the board.
    if (!grid.item || !grid.isItemValid || !view.putItemIn(grid.item)) return false;
    board.orders.clearItemAtVector(grid.vector);
    void board.layers.animation.playDragItemViewScaleToPosition(view.rect.center);
    board.layers.item.itemAt(grid.vector)?.show();
    this.selectMachine(view);
    board.onGridChange(GridChangeSource.TOOL_DROP);
    return true;
  }

  takeDishes(): void {
    // Outside of play the dishes stay in their machines until a later call.
    if (!this.board.isInPlay) return;
    for (const view of this.machineViews) {
      // Passes false because nobody tapped: a full board shows no message, and the dish waits in
      // the machine for the next attempt.
      if (view.machineData.isWorkDone() && view.takeTargetItem(false) && view === this.selected)
        this.selectMachine(view);
    }
  }

  clearSelectMachine(): void {
    const { selected } = this;
    this.selected = undefined;
    const provider = selected && this.providerOf(selected);
    if (provider) this.board.boardPage?.onUnselectDataProvider(provider);
  }

  speedUp({ machineType }: BaseMachineData): void {
    this.views.get(machineType)?.speedUp();
  }

  /**
   * Clears the selection only if the ingredient has moved. While the machine is cooking or the
   * board is full, it stays selected.
   */
  returnIngredient({ machineType }: BaseMachineData): boolean {
    const isBack = this.views.get(machineType)?.takeBack() ?? false;
    if (isBack) this.clearSelectMachine();
    return isBack;
  }

  /** Selects a machine at the first tap, and takes out its dish at the next one. */
  private clickMachine(view: ChefMachineView): void {
    if (view !== this.selected) playSound(AudioPath.CHOOSE);
    else if (!view.takeTargetItem()) return;
    this.selectMachine(view);
  }

  private selectMachine(view: ChefMachineView): void {
    this.selected = view;
    const provider = this.providerOf(view);
    if (provider) this.board.boardPage?.onSelectDataProvider(provider);
  }

  private touchTest(point: Point): ChefMachineView | undefined {
    return this.machineViews.find(({ rect }) => rect.contains(point));
  }

  /**
   * The item in the first cell represents the whole machine. Without one there is no provider, and
   * the page is not notified.
   */
  private providerOf({ grids, machineData }: ChefMachineView) {
    const item = grids[0]?.item;
    return item && ({ isBubble: false, isMachine: true, item, machineData } as const);
  }

  /**
   * Groups the cells by machine type: two cells with the same type become one entry with two
   * cells. A type without cells gets no entry, so a view is not given an empty list to measure.
   */
  private cellsOfMachines(): ReadonlyMap<MachineType, readonly GameBoardGrid[]> {
    const places = new Map<MachineType, GameBoardGrid[]>();
    for (const grid of this.board.gameBoard.boardGrids) {
      if (!(grid.item instanceof MachineItem)) continue;
      const { machineType } = grid.item;
      places.set(machineType, [...(places.get(machineType) ?? []), grid]);
    }
    return places;
  }

  /** Loads a machine and adds it to the board. The player can use or leave the board while the machine is loading. */
  private async addMachine(type: MachineType, machine: BaseMachineData): Promise<void> {
    if (this.loadingTypes.has(type)) return;
    this.loadingTypes.add(type);
    const load = () => ChefMachineView.loadMachinePrefab(machine);
    const prefab = await retryUntilLoaded(`The ${machine.machineName}`, load, () => this.isValid());
    // Removed before the checks below, so that a later refresh can try again if no prefab was
    // loaded.
    this.loadingTypes.delete(type);
    if (!prefab) return;
    if (!this.isValid()) {
      // No view exists yet that would release the prefab in its `onDestroy()`, so it is released
      // here.
      ChefMachineView.releaseMachinePrefab(machine);
      return;
    }
    const view = new ChefMachineView(this.board, machine);
    const node = instantiate(prefab);
    node.name = `machine_${machine.machineName}`;
    this.boundNode.addChild(node);
    view.bindNode(node);
    // Must be set before the refresh, which would otherwise find no view and start loading again.
    // The refresh looks up the cells and the machine's data anew, as both may have changed during
    // the load.
    this.views.set(type, view);
    this.refreshMachines();
  }
}
