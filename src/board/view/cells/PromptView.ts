/*
 * Shows and hides the marks on a cell's item. `reload()` reads the item afresh, sets the marks and
 * moves the countdown listener to the producer now in the cell; `reset()` hides the marks and
 * stops listening. Between reloads, the double bet signal redraws the energy cost, and the
 * producer's countdown drives the progress bar and the clocks. Assigning `boardGrid` draws nothing
 * by itself, so `reload()` has to follow.
 */
import type { Subscription } from 'rxjs';
import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { BoxProduceItem } from '#board/items/BoxProduceItem';
import { ItemType, ProduceItemState } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import { ProduceItem } from '#board/items/ProduceItem';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { BoardType } from '#framework/constants/BoardType';
import { ChildView } from '#framework/views/ChildView';

/** Types of items that have no sparkle (`max`) on the highest level of their line. */
const TYPES_WITHOUT_MAX_MARK: readonly (ItemType | undefined)[] = [
  ItemType.CustomBox,
  ItemType.Collect,
  ItemType.LegacyDisappearAutoProduce,
];
const MARK_NODES = ['charged', 'level', 'task_done', 'max', 'unlocking', 'cool_down'] as const;

/**
 * The small symbols on one item: energy and level of a producer, its countdown, a tick if an order needs the item, and
 * a sparkle (`max`) on the highest level of its line.
 */
export class PromptView extends ChildView {
  boardGrid: GameBoardGrid | undefined;
  /** Decides which type of energy is shown. Set this before `bindNode()`. */
  boardType = BoardType.MAIN;
  /**
   * The producer that issued `handle`. The two are cleared together, since the handle has to be
   * given back to this same producer.
   */
  private observedProducer: ProduceItem | undefined;
  private handle = 0;
  private doubleBet: Subscription | undefined;

  override onInit(): void {
    this.reset();
    const signal = BoardFuncHelper.getDoubleBetSignalWithBoardType(this.boardType);
    // This subscription outlives `reset()` and ends in `onDestroy()`, so a cell that is emptied
    // and refilled still follows the signal.
    this.doubleBet = signal.subscribe(() => this.showEnergyCost());
  }

  override onDestroy(): void {
    this.doubleBet?.unsubscribe();
    this.stopListening();
  }

  reload(): void {
    const grid = this.boardGrid;
    if (!grid || grid.isEmpty || grid.isMachine) {
      this.reset();
      return;
    }
    const item = this.item;
    this.showEnergyCost();
    this.showLevel();
    this.setNodeActive('task_done', !!item?.taskNeed);
    this.setNodeActive('max', !!item?.isTopOfTheLine && !TYPES_WITHOUT_MAX_MARK.includes(item.itemConfig?.isCreator));
    this.showClocks();
    this.listen();
  }

  reset(): void {
    for (const mark of MARK_NODES) this.setNodeActive(mark, false);
    this.stopListening();
  }

  private get item(): BaseItem | undefined {
    return this.boardGrid?.isItemValid ? this.boardGrid.item : undefined;
  }

  private get producer(): ProduceItem | undefined {
    const { item } = this;
    return item instanceof ProduceItem ? item : undefined;
  }

  /**
   * A producer that can't produce now still shows its cost if `checkFreeProduce()` accepts it.
   * Frozen producers and those without a positive `energyUse` show none.
   */
  private showEnergyCost(): void {
    const { producer } = this;
    const needsEnergy =
      !!producer &&
      !producer.isFrozen &&
      (producer.itemConfig?.energyUse ?? 0) > 0 &&
      (producer.canProduce || ItemHelper.checkFreeProduce(producer.itemId ?? ''));
    if (needsEnergy) {
      const energy = BoardFuncHelper.energyTypeOf(this.boardType);
      const cost = BoardFuncHelper.getEnergyCostFor(producer.itemId ?? '', energy);
      this.getComponentWithName('charged', Sprite)?.setFrameByName(`power_${energy}_${cost}`);
    }
    this.setNodeActive('charged', needsEnergy);
  }

  private showLevel(): void {
    const { producer } = this;
    const isShown = !!producer && !producer.isFrozen;
    if (isShown) {
      this.setText('level_label', producer.itemConfig?.lv ?? 1);
    }
    this.setNodeActive('level', isShown);
  }

  private showClocks(): void {
    const { producer } = this;
    const empty = !!producer && !producer.canProduce;
    const isBox = producer instanceof BoxProduceItem;
    // A box can show `unlocking` and other producers `cool_down`, so the two marks never appear
    // together. Both need a producer that can't produce at the moment.
    this.setNodeActive('unlocking', isBox && producer.isUnlocking && empty);
    const isCooling = empty && !isBox && producer.produceState === ProduceItemState.Cool;
    this.setNodeActive('cool_down', isCooling && !ItemHelper.checkFreeProduce(producer.itemId ?? ''));
  }

  /** Listens to the countdown of the producer that is in the cell now. */
  private listen(): void {
    const { producer } = this;
    // Repeated reloads with the same producer keep the existing registration instead of adding
    // another.
    if (this.observedProducer === producer) return;
    this.stopListening();
    if (!producer) return;
    // Set before registering, because `onCoolDown()` ignores calls for a producer other than the
    // observed one.
    this.observedProducer = producer;
    this.handle = producer.registerCoolDownIntervalListener((seconds) => this.onCoolDown(producer, seconds));
  }

  private stopListening(): void {
    if (this.handle) this.observedProducer?.unregisterCoolDownIntervalListeners(this.handle);
    this.observedProducer = undefined;
    this.handle = 0;
  }

  private onCoolDown(producer: ProduceItem, seconds: number): void {
    if (this.observedProducer !== producer) return;
    const totalSeconds = producer.currentCdTime;
    const bar = producer instanceof BoxProduceItem ? 'unlocking_anim' : 'cool_down_anim';
    const progress = this.getComponentWithName(bar, ProgressBar);
    // The bar fills as the countdown falls: with a total of 60 and 15 seconds left, it stands at
    // 45 / 60 = 0.75. A total of 0 would mean dividing by zero, so the bar then keeps its value.
    if (progress && totalSeconds > 0) progress.progress = (totalSeconds - seconds) / totalSeconds;
    // Checked again at each call, so a clock disappears once the producer can produce.
    this.showClocks();
  }
}
