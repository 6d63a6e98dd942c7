import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { canWatchAd } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { canUseResource } from '../boardMoments';
import { ActivityResourceItem } from '../items/ActivityResourceItem';
import type { BaseItem } from '../items/BaseItem';
import { BoxProduceItem } from '../items/BoxProduceItem';
import { BubbleItem } from '../items/BubbleItem';
import { ConsumeItem } from '../items/ConsumeItem';
import type { BoardCountDownProtocol, CountDownListener } from '../items/CountDownListeners';
import { BoxItemState, ItemState, ProduceItemState } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { ProduceItem } from '../items/ProduceItem';

const NEVER_SOLD = -1;

/** Computes which actions are possible for the selected item, and their prices. */
export class GameItemOperateData {
  isBubble = false;
  /** True if the player can unlock or speed up the item without paying, because of a tutorial or a free bubble. */
  isFree = false;
  readonly countdownListenerList: CountDownListener[] = [];
  private item: BaseItem | undefined;
  private seconds = 0;
  private source: BoardCountDownProtocol | undefined;
  private handle = 0;

  get itemData(): BaseItem | undefined {
    return this.item;
  }

  set itemData(item: BaseItem | undefined) {
    this.source?.unregisterCoolDownIntervalListeners(this.handle);
    this.item = item;
    this.seconds = 0;
    this.source = getCountdownSource(item);
    this.handle = this.source?.registerCoolDownIntervalListener((seconds) => this.onCountDown(seconds)) ?? 0;
  }

  get isLockUpBox(): boolean {
    return this.item instanceof BoxProduceItem && this.item.unlockState === BoxItemState.LockUp;
  }

  get unlockPrice(): number {
    const row = this.item?.itemConfig;
    if (!row || this.isLockUpBox) return 0;
    return this.item?.state === ItemState.Sealed ? row.unlockPrice : row.bubblePrice;
  }

  get canUnlock(): boolean {
    if (!this.item || this.item.isInit) return false;
    return this.isBubble || this.isLockUpBox || (this.item.state === ItemState.Sealed && this.unlockPrice >= 0);
  }

  /** True if the player can unlock the item with a video instead of diamonds. This is possible only for low prices. */
  get canAdUnlock(): boolean {
    const maxPrice = packNumber('videoUnlockPrice');
    return !this.isLockUpBox && this.unlockPrice <= maxPrice && canWatchAd(RewardAdSpot.BoardItemUnlock);
  }

  get isCoolProduceItem(): boolean {
    const { item } = this;
    return item instanceof ProduceItem && item.produceState === ProduceItemState.Cool && !item.canProduce;
  }

  get countdownTime(): number {
    return this.seconds;
  }

  get canSpeedup(): boolean {
    if (!this.item || this.item.isFrozen || !this.isCoolProduceItem || this.seconds <= 0) return false;
    return !ItemHelper.checkFreeProduce(this.item.itemId ?? '');
  }

  get canAdSpeedUp(): boolean {
    return this.item?.isFrozen === false && canWatchAd(RewardAdSpot.BoardItemSpeedup);
  }

  /** Price in diamonds to end the countdown: one for each `minutesPerDiamond` minutes, rounded up. */
  get speedupPrice(): number {
    return Math.ceil(this.seconds / (packNumber('minutesPerDiamond') * 60));
  }

  get sellPrice(): number {
    return this.item?.itemConfig?.sellPrice ?? NEVER_SOLD;
  }

  /**
   * True if the player can sell the item. In lines with producers, this needs a certain player level, and the last item
   * of the highest discovered level can't be sold.
   */
  get canBeSell(): boolean {
    const { item } = this;
    const id = item?.itemId;
    if (!item || !id || item.isFrozen || this.isBubble || this.sellPrice < 0 || item.payload.isSalePrevented)
      return false;
    if (!ItemHelper.isItemProduceLine(id)) return true;
    const level = PlayerManager.instance?.userData.playerData.level ?? 1;
    if (level <= packNumber('sellProducersAbove')) return false;
    return !ItemHelper.isItemHighestLevel(id) || ItemHelper.hasMutipleItemInBoard(id);
  }

  get canConsume(): boolean {
    return this.item instanceof ConsumeItem;
  }

  /** True if the information bar can show a button that uses the item for a live event. */
  get canUse(): boolean {
    return this.item instanceof ActivityResourceItem && canUseResource.ask(this.item);
  }

  get canShowCountDownTimer(): boolean {
    return this.isBubble || this.isCoolProduceItem || this.item?.payload.special !== undefined;
  }

  get boxUnlockTime(): number {
    return this.item instanceof BoxProduceItem ? this.item.currentCdTime : (this.item?.itemConfig?.cdTime ?? 0);
  }

  private onCountDown(seconds: number): void {
    this.seconds = seconds;
    for (const listener of this.countdownListenerList) listener(seconds);
  }
}

function getCountdownSource(item: BaseItem | undefined): BoardCountDownProtocol | undefined {
  if (item instanceof ProduceItem || item instanceof BubbleItem) return item;
  return item?.payload.special;
}
