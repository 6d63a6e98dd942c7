/*
 * Follows one machine at a time. showView ends the subscription to the previous machine, stores
 * the new one, draws the whole panel and then listens to the machine's work interval. From then on
 * a tick redraws only the clock, the countdown and the price, until the tick at zero leaves the
 * redraw to the data source. hideView and onDestroy end the subscription. Without a stored
 * machine, ticks and the remove button do nothing and the price is 0.
 */
import type { GameItemInfoView } from '#board/info/GameItemInfoView';
import { loadItemSprite } from '#board/items/itemPictures';
import { menuConfig } from '#board/items/recipes';
import type { BaseMachineData } from '#board/machines/BaseMachineData';
import type { MachinePanel } from '#board/screen/MachineLayer';
import { packNumber } from '#config/packNumber';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { GameUtils } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

/**
 * The part of the information bar that shows the selected machine: its ingredients, the dish, and the remaining time.
 */
@registerClass('GameMachineInfoView')
export class GameMachineInfoView extends ChildView implements MachinePanel {
  private machine: BaseMachineData | undefined;
  /**
   * Belongs to the listener on `machine`, so both fields are reset together. It stays 0 while no
   * listener is registered.
   */
  private handle = 0;

  constructor(private readonly dataSource: GameItemInfoView) {
    super(dataSource);
  }

  override onInit(): void {
    this.addClickEventListenerByName('machine_speedup', () =>
      this.dataSource.onMachineSpeedUpButtonHandle(this.speedUpPrice),
    );
    this.addClickEventListenerByName('icon_remove', () => {
      if (this.machine) this.dataSource.gameBoardView?.layers.machine?.returnIngredient(this.machine);
    });
  }

  override onDestroy(): void {
    this.stopListening();
  }

  showView(machine: BaseMachineData): void {
    // Must run before `machine` is replaced, because it unregisters from the machine stored there.
    // Showing the same machine twice therefore leaves one listener, not two.
    this.stopListening();
    this.machine = machine;
    this.show();
    this.updateView();
    // A machine with no time left gets no listener, so its panel stays as updateView has drawn it.
    if (machine.curWorkCdTime > 0) this.handle = machine.registerWorkIntervalListener((left) => this.onTick(left));
  }

  hideView(): void {
    this.stopListening();
    this.hide();
  }

  /**
   * Number of diamonds that the player pays to finish the dish now: one for each `minutesPerDiamond` minutes that are
   * left, rounded up.
   */
  private get speedUpPrice(): number {
    const left = this.machine?.isWorking() ? this.machine.curWorkCdTime : 0;
    // The time left is in seconds. If a diamond bought 5 minutes, 301 seconds would cost ceil(301
    // / 300) = 2 and 300 seconds would cost 1.
    return Math.ceil(left / (packNumber('minutesPerDiamond') * 60));
  }

  private stopListening(): void {
    this.machine?.unregisterWorkIntervalListeners(this.handle);
    this.machine = undefined;
    this.handle = 0;
  }

  private updateView(): void {
    const { machine } = this;
    if (!machine) return;
    const icon = this.getComponentWithName('machine_icon', Sprite);
    icon?.setFrameByName(`machine/icon_${machine.machineName}`);
    // A free machine can still hold its first ingredient. One that is not free is either cooking
    // or holding a dish, which showDish tells apart.
    const isFree = machine.isFree();
    this.setNodeActive('free_container', isFree);
    this.setNodeActive('work_container', !isFree);
    if (isFree) this.showIngredients(machine);
    else this.showDish(machine);
  }

  private showIngredients(machine: BaseMachineData): void {
    const first = machine.firstItem?.itemId;
    const partner = machine.getOtherOnlyItemId();
    // Needs both ingredients. Until the partner is known, the dish stays hidden and the question
    // marks show.
    const dish = first && partner ? menuConfig([first, partner], machine.machineType)?.menuList : undefined;
    this.showItem('item_icon1', first);
    this.showItem('item_icon2', partner);
    this.showItem('item_icon3', dish);
    for (const question of ['wenhao1', 'wenhao2']) this.setNodeActive(question, !partner);
  }

  private showDish(machine: BaseMachineData): void {
    const isWorking = machine.isWorking();
    for (const name of ['clock', 'machine_countdown', 'machine_speedup']) this.setNodeActive(name, isWorking);
    this.setNodeActive('dish_ready', !isWorking);
    this.showItem('target_item', machine.targetItem);
    this.setText('speedup_cost_label', this.speedUpPrice);
  }

  private showItem(name: string, itemId: string | undefined): void {
    this.setNodeActive(name, itemId !== undefined);
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite && itemId) void showPictureWhenLoaded(sprite, () => loadItemSprite(itemId));
  }

  private onTick(left: number): void {
    const { machine } = this;
    if (!machine) return;
    if (left <= 0) {
      this.dataSource.updateView();
      return;
    }
    const clock = this.getComponentWithName('clock', ProgressBar);
    // The share of time still left, so the bar runs down: 15 of 60 seconds give 0.25.
    if (clock) clock.progress = left / machine.workTime;
    this.setText('machine_countdown', GameUtils.formatSeconds(left));
    this.setText('speedup_cost_label', this.speedUpPrice);
  }
}
