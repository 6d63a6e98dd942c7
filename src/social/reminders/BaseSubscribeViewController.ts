import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserSubscribeDataModel } from '#data/parts/UserSubscribeDataModel';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { askServer } from '#net/askServer';
import { NetworkManager } from '#net/NetworkManager';
import { RequestList } from '#net/RequestList';
import { channelSettings } from '#platform/channelSettings';
import { make } from '#schema/codec';
import { EnMid, NcWxSubscribeMessageSchema, NsWxSubscribeMessageDataSchema, type RewardItem } from '#schema/pb';
import { claimPlatformReward } from '../claimPlatformReward';
import { PLATFORM_REWARDS, type PlatformReward } from '../platformRewards';
import { dueTimes } from './dueTimes';
import { REMINDERS, type ReminderKind } from './kinds';
import { SubscribeData } from './SubscribeData';

/**
 * The runtime calls players back by messages to which they agree one by one. This remembers what they have agreed to,
 * tells the server what is due when they leave, and calls it off when they are back.
 */
export abstract class BaseSubscribeViewController<V extends BaseView = BaseView> extends BaseViewController<V> {
  /** In the order in which the player is asked. */
  abstract readonly subscribeTypesAry: readonly ReminderKind[];
  /** For whoever has answered to all of them. */
  protected abstract readonly reward: PlatformReward;
  private records: readonly SubscribeData[] = [];
  private isClaiming = false;

  /** Those that the player can still be asked for. */
  abstract getRemainKeys(): readonly ReminderKind[];
  protected abstract isWanted(kind: ReminderKind): boolean;
  /** The server has told what it may send. */
  protected abstract onCounts(): void;

  override onInit(): void {
    this.records = this.subscribeTypesAry.map((kind) => new SubscribeData(kind));
    Entry.getManager(EventManager)?.addListener(
      EventName.GUIDE_BEGIN,
      ({ force }) => force && this.isViewVisible && this.hideView(),
      this,
    );
  }

  override onGameStart(): void {
    this.comeBack();
  }

  override onAppEnterForeground(): void {
    this.comeBack();
  }

  override onAppEnterBackground(): void {
    this.updateStatus();
    this.report(this.dueRecords());
  }

  get haveReward(): boolean {
    return this.answers?.gotSubscribeReward ?? false;
  }

  set haveReward(isPaid: boolean) {
    if (this.answers) this.answers.gotSubscribeReward = isPaid;
  }

  getRewardInfo(): readonly RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(PLATFORM_REWARDS[this.reward]);
  }

  /** Pays once nothing is left to ask for. */
  async claimReward(): Promise<void> {
    if (this.haveReward || this.isClaiming || this.getRemainKeys().length > 0) return;
    this.isClaiming = true;
    const payment = await claimPlatformReward(this.reward, GetType.Subscribe);
    this.isClaiming = false;
    if (payment === 'open') return;
    this.haveReward = true;
    PlayerManager.sync();
    if (payment === 'paid') this.onPaid();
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

  /** Kinds without a template of the runtime cannot be asked for. */
  protected templatesOf(kinds: readonly ReminderKind[]): readonly string[] {
    return kinds.flatMap((kind) => channelSettings.reminderTemplates[kind] ?? []);
  }

  protected kindOf(template: string): ReminderKind | undefined {
    return this.subscribeTypesAry.find((kind) => channelSettings.reminderTemplates[kind] === template);
  }

  /** The player has answered; what he has agreed to counts from now on. */
  protected take(accepted: ReadonlyMap<string, boolean>): void {
    const agreed: SubscribeData[] = [];
    for (const [template, isAccepted] of accepted) {
      const kind = this.kindOf(template);
      const record = kind && this.recordOf(kind);
      if (!record) continue;
      mark(this.answers?.subscribeIds, record.subscribeMsgType, isAccepted);
      if (isAccepted) agreed.push(record);
    }
    this.updateStatus(true);
    this.report(agreed, true);
    PlayerManager.sync();
  }

  protected forget(kinds: readonly ReminderKind[]): void {
    for (const kind of kinds) mark(this.answers?.subscribeIds, REMINDERS[kind], false);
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
    // The player is just leaving, and must be called before he is back.
    request.passesPause = true;
    request.sendAsync().catch((error: unknown) => Logger.warn('The server did not hear of the reminders.', error));
  }

  private comeBack(): void {
    RequestList.instance.addRequest(() => void this.refresh());
  }

  private async refresh(): Promise<void> {
    await this.askForCounts();
    this.onCounts();
    this.updateStatus();
    this.report(this.dueRecords(), true);
  }

  private async askForCounts(): Promise<void> {
    try {
      const id = EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE_DATA;
      const { list } = await askServer(id, NsWxSubscribeMessageDataSchema);
      for (const { messageType, sendCount, sendCountMax, remainCount } of list) {
        const record = this.records.find(({ subscribeMsgType }) => subscribeMsgType === messageType);
        if (!record) continue;
        Object.assign(record, { sendCount, sendMax: sendCountMax, isWxSubscribed: remainCount > 0 });
        mark(this.answers?.subscribeIds, messageType, remainCount > 0);
      }
    } catch (error) {
      Logger.warn('The server did not tell of the reminders.', error);
    }
  }
}

/** Puts a kind on a list of the save, once, or takes it off. */
export function mark(list: number[] | undefined, type: number, isIn: boolean): void {
  const place = list?.indexOf(type) ?? -1;
  if (isIn && place < 0) list?.push(type);
  if (!isIn && place >= 0) list?.splice(place, 1);
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.SUBSCRIBE_COMPLETE]: undefined;
    [EventName.REJECT_SUBSCRIBE]: undefined;
  }
}
