import type { Activity } from '#activity/Activity';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/classes/BaseController';
import { nameOf } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';
import { isCountedByEvent, orderDelivered } from '../delivery/paidMoments';
import { packRecordOf } from './giftCounts';

const COUNTED_POINTS: readonly number[] = [pb.EnPayPointType.ACTIVITY_GIFT, pb.EnPayPointType.RANDOM_GIFT];

/**
 * Counts how often each pack of a live event was bought in the current event run. Subclasses set the event and the ids
 * of its packs, and when a pack can be bought again.
 */
export abstract class BaseActivityGiftController extends BaseController {
  abstract readonly activityType: pb.EnActivityType;
  abstract readonly modelIds: readonly string[];

  /** Conditions by pack id. When all conditions of a pack are true, its number of purchases is reset to 0. */
  get refreshCondition(): ReadonlyMap<string, readonly boolean[]> {
    return new Map();
  }

  get activity(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.activityType);
  }

  /** The purchases in the current event run. undefined if the event is not online. */
  get giftData(): pb.ActivityGiftPack | undefined {
    return packRecordOf(this.activity);
  }

  override onInit(): void {
    const name = nameOf(this) ?? '';
    isCountedByEvent.attach(name, (id) => this.hasId(id) || undefined);
    orderDelivered.attach(name, ({ pointType, pid }) => {
      if (COUNTED_POINTS.includes(pointType) && this.hasId(pid)) this.addCount(pid);
    });
  }

  override onGameStart(): void {
    this.refreshActivityData();
    this.refreshData();
    TickManager.registerTickTokListener(TickTokSecond.S, this.refreshData, this);
  }

  override onDestroy(): void {
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.refreshData, this);
  }

  hasId(id: string): boolean {
    return this.modelIds.includes(id);
  }

  getDataById(id: string): pb.GiftPackModel | undefined {
    return this.giftData?.models.find((each) => each.id === id);
  }

  /**
   * Counts a purchase if the event is online. Returns false and counts nothing if the pack was already bought `maximum`
   * times.
   */
  addCount(id: string, step = 1, maximum = Number.POSITIVE_INFINITY): boolean {
    const models = this.giftData?.models;
    if (!models) return true;
    const model = models.find((each) => each.id === id);
    if (!model) {
      models.push(make(pb.GiftPackModelSchema, { id, coutn: 1, time: TickManager.timestamp }));
      return true;
    }
    const count = model.coutn ?? 0;
    if (count >= maximum) return false;
    model.coutn = count + Math.abs(step);
    return true;
  }

  getCanBuy(id: string, limit: number): boolean {
    const model = this.getDataById(id);
    return !model || (model.coutn ?? 0) < limit;
  }

  refreshData(): void {
    const models = this.activity?.isOpenCanPlay() ? this.giftData?.models : undefined;
    if (!models) return;
    for (const [id, conditions] of this.refreshCondition) {
      if (!conditions.length || !conditions.every(Boolean)) continue;
      const fresh = make(pb.GiftPackModelSchema, { id, coutn: 0, time: TickManager.timestamp });
      const place = models.findIndex((each) => each.id === id);
      models.splice(place < 0 ? models.length : place, 1, fresh);
    }
  }

  /** Deletes the purchases of ended event runs. Does nothing if `activity` is undefined. */
  refreshActivityData(): void {
    const save = PlayerManager.instance?.userData.activityGiftDatas;
    if (!save || !this.activity) return;
    const activityManager = Entry.getManager('ActivityManager');
    save.packs = save.packs.filter(({ activitId = '' }) => activityManager?.getActivityById(activitId)?.isOnline());
  }
}
