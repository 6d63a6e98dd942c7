import { create } from '@bufbuild/protobuf';
import { unsentPlay } from '#data/sync/unsentPlay';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import * as pb from '#schema/pb';
import type { BaseItem } from '../items/BaseItem';
import { type CountDownListener, CountDownListeners } from '../items/CountDownListeners';
import { MachineState, MachineType } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';

export interface MachineWork {
  /** Seconds that the work takes. */
  readonly workTime: number;
  readonly targetItem: string;
}

const NO_WORK: MachineWork = { workTime: 0, targetItem: '' };

/** A machine on a board. It turns two ingredients into a dish after some time, also while the game is closed. */
export abstract class BaseMachineData {
  readonly limitItemCount = 2;
  readonly machineType: MachineType;
  state: MachineState;
  /** The ingredients, in the order in which they were added. */
  items: readonly BaseItem[];
  workData = NO_WORK;
  /** Unix time in seconds when the work started; 0 if it has not started. */
  startWorkTimestamp: number;
  private readonly listeners = new CountDownListeners();
  private isTicking = false;

  constructor(record: pb.UserBoardMachine) {
    this.machineType = record.machineType ?? MachineType.OVEN;
    this.state = record.state ?? MachineState.NORMAL;
    this.items = record.items.flatMap((stored) => {
      const item = ItemFactory.createItem(stored.id);
      item?.deserialization(stored);
      return item ?? [];
    });
    this.startWorkTimestamp = record.timestamp ?? 0;
    this.updateWorkData();
    this.checkWorkDone();
    if (this.isWorking()) this.startTicking();
  }

  /** Sets the dish and the working time for the current ingredients. */
  abstract updateWorkData(): void;
  abstract isRawMaterial(itemId: string): boolean;
  abstract canItemPutIn(itemId: string): boolean;
  abstract canPutSecondItemIn(itemId: string): boolean;
  /** Id of the ingredient that goes with the first ingredient; undefined if there are several possibilities or none. */
  abstract getOtherOnlyItemId(): string | undefined;

  get curWorkCdTime(): number {
    return Math.max(this.startWorkTimestamp + this.workTime - TickManager.timestamp, 0);
  }

  get workTime(): number {
    return this.workData.workTime;
  }

  get targetItem(): string {
    return this.workData.targetItem;
  }

  get isEmpty(): boolean {
    return this.items.length === 0;
  }

  get firstItem(): BaseItem | undefined {
    return this.items[0];
  }

  /** The machine's name in file names, such as "oven". */
  get machineName(): string {
    return (MachineType[this.machineType] ?? '').toLowerCase();
  }

  isFree(): boolean {
    return this.state === MachineState.NORMAL;
  }

  isWorking(): boolean {
    return this.state === MachineState.WORK;
  }

  isWorkDone(): boolean {
    return this.state === MachineState.DONE;
  }

  hasItem(itemId: string): boolean {
    return this.items.some((item) => item.itemId === itemId);
  }

  canWork(): boolean {
    return this.isFree() && this.items.length >= this.limitItemCount;
  }

  /** Adds an ingredient without checking it. Starts the work when there are two. */
  putItem(item: BaseItem): void {
    this.items = [...this.items, item];
    if (this.canWork()) {
      unsentPlay.recordAction();
      this.updateWorkData();
      this.startWorkTimestamp = TickManager.timestamp;
      this.startWork();
    }
    this.onPutItem(item);
  }

  takeItem(itemId: string): BaseItem | null {
    const takenItem = this.items.find((item) => item.itemId === itemId) ?? null;
    this.items = this.items.filter((item) => item !== takenItem);
    this.onTakeItem(takenItem);
    return takenItem;
  }

  /** Empties the machine and returns the id of its dish. */
  takeTargetItem(): string {
    const { targetItem } = this;
    this.reset();
    return targetItem;
  }

  speedUp(): void {
    this.finish();
    this.listeners.notify(0);
  }

  checkWorkDone(): void {
    if (this.isWorking() && this.curWorkCdTime === 0) this.finish();
  }

  registerWorkIntervalListener(listener: CountDownListener): number {
    const handle = this.listeners.add(listener);
    if (!this.isTicking) this.checkWorkDone();
    if (this.isWorking()) listener(this.curWorkCdTime);
    return handle;
  }

  unregisterWorkIntervalListeners(...handles: readonly number[]): void {
    this.listeners.remove(handles);
  }

  clearWorkIntervalListeners(): void {
    this.listeners.clear();
  }

  reset(): void {
    this.items = [];
    this.workData = NO_WORK;
    this.startWorkTimestamp = 0;
    this.state = MachineState.NORMAL;
  }

  clear(): void {
    this.reset();
    this.stop();
    this.clearWorkIntervalListeners();
  }

  /** Stops the countdown, but keeps the ingredients and the start time of the work. */
  stop(): void {
    this.isTicking = false;
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  serialization(): pb.UserBoardMachine {
    return create(pb.UserBoardMachineSchema, {
      state: this.state,
      machineType: this.machineType,
      timestamp: this.startWorkTimestamp,
      items: this.items.flatMap((item) => item.serialization() ?? []),
    });
  }

  protected onPutItem(_item: BaseItem): void {}

  protected onTakeItem(_item: BaseItem | null): void {}

  private startWork(): void {
    if (!this.targetItem) return;
    if (this.workTime > 0) {
      this.state = MachineState.WORK;
      this.startTicking();
      return;
    }
    this.state = MachineState.DONE;
    this.listeners.notify(0);
  }

  private startTicking(): void {
    if (this.isTicking) return;
    this.isTicking = true;
    TickManager.registerTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  private onTick(_passed: number, now: number): void {
    const remaining = this.startWorkTimestamp + this.workTime - now;
    if (remaining <= 0) this.finish();
    this.listeners.notify(remaining);
  }

  private finish(): void {
    this.state = MachineState.DONE;
    this.stop();
  }
}
