import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseItem } from '#board/items/BaseItem';
import { MachineState } from '#board/items/ItemDefine';
import { newItem } from '#board/items/newItem';
import type { BaseMachineData } from '#board/machines/BaseMachineData';
import type { GameBoardView } from '#board/screen/GameBoardView';
import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import { Rect } from '#engine/math';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';

/** Delay before a finished dish moves to the board automatically. */
const DISH_VISIBLE_SECONDS = 1;
const STATES = { [MachineState.NORMAL]: 'wait', [MachineState.WORK]: 'work', [MachineState.DONE]: 'over' } as const;

/**
 * Base class for a machine on the board. The player puts ingredients into it, and it makes a dish. Subclasses define
 * how the machine looks.
 */
export abstract class BaseMachineView extends ChildView {
  /** The area of the machine, in the coordinates of the board. */
  rect = new Rect(0, 0, 0, 0);
  grids: readonly GameBoardGrid[] = [];
  private handle = 0;

  constructor(
    protected readonly board: GameBoardView,
    public machineData: BaseMachineData,
  ) {
    super(board);
  }

  protected abstract onInitView(): void;
  protected abstract onTickTok(remaining: number): void;
  protected abstract onStartWork(): void;
  protected abstract onWorkDone(): void;
  protected abstract onTakeTargetItem(): void;
  protected abstract onItemPutIn(): void;
  protected abstract onItemTakeOut(): void;

  override onDestroy(): void {
    this.machineData.unregisterWorkIntervalListeners(this.handle);
  }

  /** Places the machine on these cells. Can be called again, with new `machineData` if another save was loaded. */
  initView(machineData: BaseMachineData, grids: readonly GameBoardGrid[]): void {
    this.machineData.unregisterWorkIntervalListeners(this.handle);
    this.machineData = machineData;
    this.grids = grids;
    this.rect = boundsOf(grids);
    const content = this.getNodeWithName('content');
    this.boundNode.position = this.rect.center;
    if (content) content.scale = Math.min(this.rect.width / content.width, this.rect.height / content.height);
    this.onInitView();
    this.handle = machineData.registerWorkIntervalListener((remaining) => this.onWorkInterval(remaining));
    this.figure?.setAnimation(STATES[machineData.state], true);
  }

  /** Puts an ingredient into the machine. If the machine does not accept it, shows the reason and returns false. */
  putItemIn(item: BaseItem): boolean {
    const { machineData: machine } = this;
    const refusal = refusalOf(machine, item.itemId ?? '');
    if (refusal) {
      TipsManager.instance?.show(refusal);
      return false;
    }
    machine.putItem(item);
    this.onItemPutIn();
    playSound(AudioPath.SFX_BUTTONPRESS);
    Logger.info(`put item ${item.itemId} in machine ${machine.machineName}.`);
    if (machine.isWorking()) this.onMachineStateChange();
    return true;
  }

  /**
   * Moves the first ingredient back to the board. Returns false if this is not possible, such as while the machine is
   * cooking.
   */
  takeBack(): boolean {
    const { machineData: machine, board } = this;
    const { firstItem: item } = machine;
    if (!machine.isFree() || !item?.itemId) return false;
    if (!board.puts.putItemInBoardManually(item, this.rect.center).isSuccess) {
      TipsManager.instance?.show('tishi_qpfull');
      return false;
    }
    machine.takeItem(item.itemId);
    this.onItemTakeOut();
    playSound(AudioPath.SFX_BUTTONPRESS);
    return true;
  }

  speedUp(): void {
    if (this.machineData.isWorking()) this.machineData.speedUp();
  }

  /** Moves the finished dish to the board. Returns false if there is no dish, or if the board is full. */
  takeTargetItem(showFullTip = true): boolean {
    const { machineData: machine, board } = this;
    const dish = machine.isWorkDone() ? newItem(machine.targetItem) : undefined;
    if (!dish?.itemId) return false;
    const isNew = PlayerManager.instance?.userData.statisticData.isNewMergeItemId(dish.itemId);
    if (!board.puts.putItemInBoardManually(dish, this.rect.center).isSuccess) {
      if (showFullTip) TipsManager.instance?.show('tishi_qpfull');
      return false;
    }
    machine.takeTargetItem();
    playSound(AudioPath.SFX_BUTTONPRESS);
    this.onMachineStateChange();
    if (isNew) {
      TipsManager.instance?.show('UI_new_menu');
      Entry.getController('AtlasViewController')?.updateReddotVisible();
    }
    return true;
  }

  private get figure(): Skeleton | undefined {
    return this.getComponentWithName('spine', Skeleton);
  }

  private onWorkInterval(remaining: number): void {
    this.onTickTok(remaining);
    if (remaining <= 0) this.onMachineStateChange();
  }

  private onMachineStateChange(): void {
    const { state } = this.machineData;
    const { figure } = this;
    if (state === MachineState.WORK) {
      this.onStartWork();
      figure?.setAnimation('start');
      figure?.addAnimation(STATES[state], true);
      return;
    }
    figure?.setAnimation(STATES[state], true);
    if (state === MachineState.NORMAL) {
      this.onTakeTargetItem();
      return;
    }
    this.onWorkDone();
    this.delayCall(DISH_VISIBLE_SECONDS, () => this.eventManager?.dispatchEvent(EventName.MACHINE_AUTO_TAKE, this));
  }
}

function refusalOf(machine: BaseMachineData, itemId: string): string | undefined {
  if (!machine.isFree()) return 'UI_cooking';
  if (!machine.isRawMaterial(itemId)) return 'UI_cannot_cook';
  if (!machine.canItemPutIn(itemId)) return 'UI_cannot_use_machine';
  return machine.canPutSecondItemIn(itemId) ? undefined : 'dinner_not_success';
}

function boundsOf(grids: readonly GameBoardGrid[]): Rect {
  const [left, bottom] = [Math.min(...grids.map(({ rect }) => rect.x)), Math.min(...grids.map(({ rect }) => rect.y))];
  const right = Math.max(...grids.map(({ rect }) => rect.x + rect.width));
  const top = Math.max(...grids.map(({ rect }) => rect.y + rect.height));
  return new Rect(left, bottom, right - left, top - bottom);
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.MACHINE_AUTO_TAKE]: BaseMachineView;
  }
}
