import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { PackArrayModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { ResourceChange } from '#data/ResourceChange';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { isProductionFree } from '../boardMoments';
import { itemConfigForId } from '../items/itemRows';
import type { ClickSandClockView } from './ClickSandClockView';

export interface SandClockOptions {
  /** True for the player's first sand clock, which the window explains. */
  readonly first?: boolean;
  readonly itemId?: string | undefined;
  /** Seconds until the sand clock ends. */
  readonly leftTime?: number;
  readonly onCloseCallback?: () => void;
}

const FREE_LINES_ROW_ID = '9990041';
const DURATIONS_ROW_ID = '9990042';
const TUTORIAL_CLOCK_ID = '10291';
const FIRST_CHECK_SECONDS = 10;

const player = () => PlayerManager.instance?.userData.playerData;
const readIdList = (id: string): readonly string[] => PackArrayModel.getModelById(id)?.unlockprice.map(String) ?? [];

/** Starts sand clocks. While one is running, some producers don't use up their stock. */
@registerClass('ClickSandClockViewController')
export class ClickSandClockViewController extends BaseViewController<ClickSandClockView> {
  private lastIsOpen = false;
  private timer = 0;

  override onInit(): void {
    isProductionFree.attach('ClickSandClockViewController', (itemId) => this.checkFreeProduce(itemId) || undefined);
  }

  override onDestroy(): void {
    Entry.getManager(TimerManager)?.cancel(this.timer);
  }

  override onGameStart(): void {
    EventManager.instance?.addListener(EventName.UP_RES, this.onResChange, this);
    if (this.hasSankClock) this.startTimer();
    else if (player()?.noCdData.consumeTime) this.reportUseSandEndClock();
  }

  get hasSankClock(): boolean {
    return this.secondsLeft > 0;
  }

  get levelCanPlay(): boolean {
    return (player()?.level ?? 1) >= packNumber('sandClockLevel');
  }

  override showView(options: SandClockOptions = {}): void {
    super.showView({ ...options, leftTime: this.secondsLeft });
  }

  /** Starts the sand clock even if its window can't open. */
  override viewDidNotAppear({ onCloseCallback }: SandClockOptions): void {
    onCloseCallback?.();
  }

  getNoCDProduceLineIds(): readonly string[] {
    return readIdList(FREE_LINES_ROW_ID);
  }

  /** Seconds that this sand clock lasts; 0 for other items. The table row lists pairs: an item id, then its minutes. */
  getNoCDTimeByItemId(itemId: string): number {
    const pairs = readIdList(DURATIONS_ROW_ID);
    const pairIndex = pairs.findIndex((id, index) => index % 2 === 0 && id === itemId);
    return pairIndex < 0 ? 0 : 60 * (Number(pairs[pairIndex + 1]) || 0);
  }

  checkFreeProduce(itemId: string): boolean {
    return this.hasSankClock && this.isFreeLine(itemId);
  }

  /** Called when the player has used up a sand clock on the board. */
  checkUserItemView(itemId: string): void {
    const receivedItems = PlayerManager.instance?.userData.unclaimedData;
    if (player()?.cdTime || !receivedItems) {
      this.useSandClock(itemId);
      return;
    }
    // The sand clock starts when the window closes. Until then it is one of the received items, so that it is not lost
    // if the player leaves the game.
    receivedItems.addItem(itemId, GetType.Board);
    PlayerManager.sync();
    const startClock = () => {
      if (receivedItems.unclaimedItemData.takeItemWithId(itemId)) this.useSandClock(itemId);
    };
    this.showView({ itemId, first: true, onCloseCallback: startClock });
  }

  /** Starts a sand clock, or adds its time to the running one. */
  useSandClock(itemId: string): void {
    const save = player();
    if (!save) return;
    const isNew = !this.hasSankClock;
    const seconds = this.getNoCDTimeByItemId(itemId);
    this.startTimer();
    save.setCDTime((isNew ? TickManager.timestamp : save.cdTime) + seconds, seconds);
    PlayerManager.sync();
    trackEvent('recharge_start', { prop_id: itemId });
    dispatch(EventName.REFRESH_SAND_CLOCK_STATUS, isNew);
  }

  checkGuidCondition(itemId: string): boolean {
    return player()?.cdTime === 0 && this.levelCanPlay && this.isFreeLine(itemId);
  }

  /** Gives the player a sand clock in the first step of the tutorial. */
  executeGuide(step: number): void {
    if (step !== 1) return;
    PlayerManager.instance?.userData.unclaimedData.addItem(TUTORIAL_CLOCK_ID, GetType.SandClockGuide);
    dispatchUnclaimedChange();
    dispatch(EventName.UP_PASSCARD_RES);
  }

  private get secondsLeft(): number {
    return Math.max(0, (player()?.cdTime ?? 0) - TickManager.timestamp);
  }

  private isFreeLine(itemId: string): boolean {
    const line = itemConfigForId(itemId)?.ownchain;
    return line !== undefined && this.getNoCDProduceLineIds().includes(line);
  }

  private startTimer(): void {
    this.lastIsOpen ||= this.hasSankClock;
    Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = Entry.getManager(TimerManager)?.loopCall(FIRST_CHECK_SECONDS, 1, () => this.checkNoCdEnd()) ?? 0;
  }

  private checkNoCdEnd(): void {
    const isOpen = this.hasSankClock;
    if (this.lastIsOpen && !isOpen) {
      dispatch(EventName.REFRESH_SAND_CLOCK_STATUS, true);
      this.reportUseSandEndClock();
    }
    this.lastIsOpen = isOpen;
  }

  private reportUseSandEndClock(): void {
    const { consumePower = 0, consumeTime = 0 } = player()?.noCdData ?? {};
    trackEvent('recharge_end', { use_power: consumePower, last_time: consumeTime });
    player()?.resetStatisticsData();
  }

  private onResChange({ resourceType, addValue }: ResourceChange): void {
    if (resourceType === ResourceType.Power && addValue < 0 && this.hasSankClock) player()?.addPowerConsume(-addValue);
  }
}

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.REFRESH_SAND_CLOCK_STATUS]: boolean;
  }
}
