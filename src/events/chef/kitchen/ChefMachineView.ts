import type { BaseMachineData } from '#board/machines/BaseMachineData';
import type { Prefab } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseMachineView } from './BaseMachineView';
import { MachineItemView } from './MachineItemView';

/** Position and scale of the machine's figure while it is ready for ingredients. */
const IDLE_POSE = { y: 22, scale: 0.8 } as const;
/** Position and scale of the machine's figure while it is cooking or has a finished dish. */
const COOKING_POSE = { y: -4, scale: 1 } as const;
const FOLDER = 'remote/-activity/-chef/board/prefab/';

/** The oven or the juicer: an animated figure with a progress bar, and two slots for ingredients. */
export class ChefMachineView extends BaseMachineView {
  private slots: readonly MachineItemView[] = [];

  static async loadMachinePrefab({ machineName }: BaseMachineData): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(FOLDER + machineName);
  }

  static releaseMachinePrefab({ machineName }: BaseMachineData): void {
    Entry.getManager(AssetsManager)?.releaseAsset(FOLDER + machineName, 'prefab');
  }

  override onInit(): void {
    this.slots = ['chef_machine_item', 'chef_machine_item_2'].flatMap((name) => {
      const node = this.getNodeWithName(name);
      if (!node) return [];
      const slot = new MachineItemView(this);
      slot.bindNode(node);
      return slot;
    });
  }

  override onDestroy(): void {
    super.onDestroy();
    ChefMachineView.releaseMachinePrefab(this.machineData);
  }

  /** If the player has touched an ingredient in a slot, moves it back to the board. Returns true if it has moved. */
  onTouchSlot(worldPoint: Point): boolean {
    const touched = this.slots.find((slot) => slot.itemId && slot.boundNode.worldBounds.contains(worldPoint));
    return touched !== undefined && this.takeBack();
  }

  protected onInitView(): void {
    this.showClock(false);
    this.showSlots(this.machineData.isFree());
    this.fillSlots();
  }

  protected onTickTok(remaining: number): void {
    const clock = this.getComponentWithName('countdown', ProgressBar);
    if (clock) clock.progress = Math.max(remaining, 0) / Math.max(this.machineData.workTime, 1);
    this.showClock(remaining > 0);
  }

  protected onStartWork(): void {
    this.showSlots(false);
    this.onTickTok(this.machineData.curWorkCdTime);
  }

  protected onWorkDone(): void {
    this.showSlots(false);
    this.showClock(false);
    playSound(AudioPath.DING);
  }

  protected onTakeTargetItem(): void {
    this.showSlots(true);
    this.fillSlots();
  }

  protected onItemPutIn(): void {
    this.fillSlots(true);
  }

  protected onItemTakeOut(): void {
    this.fillSlots();
  }

  /**
   * Shows the ingredients in the slots. If only one item can be cooked with the first ingredient, the empty slot shows
   * this item as a hint.
   */
  private fillSlots(isNew = false): void {
    const { items, firstItem } = this.machineData;
    const partner = firstItem && items.length === 1 ? this.machineData.getOtherOnlyItemId() : undefined;
    this.slots.forEach((slot, index) => {
      const id = items[index]?.itemId;
      if (id && isNew) slot.addItem(id);
      else if (id) slot.setItem(id);
      else if (partner) slot.setVirtualItem(partner);
      else slot.clearItem();
    });
  }

  /** Shows or hides the slots, and moves the figure to make space for them. */
  private showSlots(shown: boolean): void {
    this.setNodeActive('item_container', shown);
    const figure = this.getNodeWithName('spine');
    if (figure)
      tween(figure)
        .to(0.25, shown ? IDLE_POSE : COOKING_POSE, { easing: 'backOut' })
        .start();
  }

  private showClock(shown: boolean): void {
    this.setNodeActive('countdown', shown);
  }
}
