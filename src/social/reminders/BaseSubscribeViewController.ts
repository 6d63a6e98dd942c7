import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserSubscribeDataModel } from '#data/parts/UserSubscribeDataModel';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { askServer } from '#net/askServer';
import { NetworkManager } from '#net/NetworkManager';
import { RequestList } from '#net/RequestList';
import { channelSettings } from '#platform/channelSettings';
import { make } from '#schema/codec';
import { EnMid, NcWxSubscribeMessageSchema, NsWxSubscribeMessageDataSchema, type RewardItem } from '#schema/pb';
import { type PlatformReward, rewardItemsOf } from '../platformRewards';
import { dueTimes } from './dueTimes';
import { REMINDERS, type ReminderKind } from './kinds';
import { SubscribeData } from './SubscribeData';

/**
 * Base class for reminders: messages that players get while they are not in the game. The player must agree to each
 * kind.
 * When the game moves to the background, this class tells the server when the messages are due.
 */
export abstract class BaseSubscribeViewController<V extends BaseView = BaseView> extends BaseViewController<V> {
  /** Kinds of reminders that this platform offers. */
  abstract readonly subscribeTypesAry: readonly ReminderKind[];
  /** Reward that can be claimed when `getRemainKeys()` is empty. */
  protected abstract readonly reward: PlatformReward;
  private records: readonly SubscribeData[] = [];

  /** Returns the kinds that the player can still agree to. */
  abstract getRemainKeys(): readonly ReminderKind[];
  protected abstract isWanted(kind: ReminderKind): boolean;
  /** Called after the server was asked how many messages it may still send, even if the request has failed. */
  protected abstract onCountsLoaded(): void;

  override onInit(): void {
    this.records = this.subscribeTypesAry.map((kind) => new SubscribeData(kind));
    Entry.getManager(EventManager)?.addListener(
      EventName.GUIDE_BEGIN,
      ({ force }) => force && this.isViewVisible && this.hideView(),
      this,
    );
  }

  override onGameStart(): void {
    this.refreshWhenConnected();
  }

  override onAppEnterForeground(): void {
    this.refreshWhenConnected();
  }

  override onAppEnterBackground(): void {
    this.updateStatus();
    this.report(this.dueRecords());
  }

  get haveReward(): boolean {
    return this.answers?.gotSubscribeReward ?? false;
  }

  getRewardInfo(): readonly RewardItem[] {
    return rewardItemsOf(this.reward);
  }

  /** Grants and shows the reward if `getRemainKeys()` is empty. Does nothing if the player already has it. */
  claimReward(): void {
    if (!this.answers || this.haveReward || this.getRemainKeys().length > 0) return;
    this.answers.gotSubscribeReward = true;
    FunctionsUtils.takeAndSyncPbRewards(this.getRewardInfo(), GetType.Subscribe);
    this.onPaid();
  }

  protected onPaid(): void {
    FunctionsUtils.showFullScreenRewardViewWithPbData(this.getRewardInfo(), () => this.hideView());
  }

  protected get answers(): UserSubscribeDataModel | undefined {
    return PlayerManager.instance?.userData.subscribeData;
  }

  recordOf(kind: ReminderKind): SubscribeData | undefined {
    return this.records.find(({ subscribeType }) => subscribeType === kind);
  }

  /** Returns the platform's ids for these kinds. Leaves out kinds without an id. */
  protected templatesOf(kinds: readonly ReminderKind[]): readonly string[] {
    return kinds.flatMap((kind) => channelSettings.reminderTemplates[kind] ?? []);
  }

  protected kindOf(template: string): ReminderKind | undefined {
    return this.subscribeTypesAry.find((kind) => channelSettings.reminderTemplates[kind] === template);
  }

  /** Stores the player's answers, and tells the server which messages it may send. */
  protected storeAnswers(accepted: ReadonlyMap<string, boolean>): void {
    const acceptedRecords: SubscribeData[] = [];
    for (const [template, isAccepted] of accepted) {
      const kind = this.kindOf(template);
      const record = kind && this.recordOf(kind);
      if (!record) continue;
      setListed(this.answers?.subscribeIds, record.subscribeMsgType, isAccepted);
      if (isAccepted) acceptedRecords.push(record);
    }
    this.updateStatus(true);
    this.report(acceptedRecords, true);
    PlayerManager.sync();
  }

  protected removeKinds(kinds: readonly ReminderKind[]): void {
    for (const kind of kinds) setListed(this.answers?.subscribeIds, REMINDERS[kind], false);
  }

  protected updateStatus(hasAccepted = false): void {
    for (const record of this.records) {
      if (!this.isWanted(record.subscribeType)) continue;
      record.isWxSubscribed = hasAccepted;
      record.remindTime = record.hasQuota ? dueTimes[record.subscribeType]() : 0;
    }
  }

  protected dueRecords(): readonly SubscribeData[] {
    return this.records.filter(
      ({ subscribeType, hasQuota, remindTime }) => hasQuota && remindTime > 0 && this.isWanted(subscribeType),
    );
  }

  protected report(records: readonly SubscribeData[], isCalledOff = false): void {
    const list = records
      .filter(({ hasQuota, isWxSubscribed }) => hasQuota || isWxSubscribed)
      .map(({ subscribeMsgType, remindTime, isWxSubscribed }) => ({
        messageType: subscribeMsgType,
        remindTime: isCalledOff || isWxSubscribed ? 0 : remindTime,
        isWxSubscribe: isWxSubscribed,
      }));
    if (list.length === 0) return;
    const message = make(NcWxSubscribeMessageSchema, { list });
    const request = NetworkManager.session.POST(EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE, message);
    // Sends the request even if the game is being paused.
    request.passesPause = true;
    request.sendAsync().catch((error: unknown) => Logger.warn("Can't send the reminders to the server.", error));
  }

  private refreshWhenConnected(): void {
    RequestList.instance.addRequest(() => void this.refresh());
  }

  private async refresh(): Promise<void> {
    await this.loadCounts();
    this.onCountsLoaded();
    this.updateStatus();
    this.report(this.dueRecords(), true);
  }

  private async loadCounts(): Promise<void> {
    try {
      const id = EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE_DATA;
      const { list } = await askServer(id, NsWxSubscribeMessageDataSchema);
      for (const { messageType, sendCount, sendCountMax, remainCount } of list) {
        const record = this.records.find(({ subscribeMsgType }) => subscribeMsgType === messageType);
        if (!record) continue;
        Object.assign(record, { sendCount, sendMax: sendCountMax, isWxSubscribed: remainCount > 0 });
        setListed(this.answers?.subscribeIds, messageType, remainCount > 0);
      }
    } catch (error) {
      Logger.warn("Can't load the reminders from the server.", error);
    }
  }
}

/** Adds a kind of reminder to the list, or removes it if `isIn` is false. `type` is the number of the kind. */
export function setListed(list: number[] | undefined, type: number, isIn: boolean): void {
  const index = list?.indexOf(type) ?? -1;
  if (isIn && index < 0) list?.push(type);
  if (!isIn && index >= 0) list?.splice(index, 1);
}
