import type { Activity } from '#activity/Activity';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { GiftModel, ThreeLevelGiftModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type ActivityGiftPack, GiftPackModelSchema } from '#schema/pb';
import { packRecordOf } from '../eventPacks/giftCounts';
import { drawGroup, isInGroupA, type Membership, rowFor } from '../offers/playerGroups';
import { GiftQuotaType, getIsResetByType } from '../packs/quotas';

const GROUP_A_ROW = '9990044';
/** Number of packs besides the daily pack. If a row lists more packs, the first one is the daily pack. */
const PACK_COUNT = 3;

/**
 * The packs that are sold with a live event, during one event run: which ones the player can buy, and how often they
 * have bought them.
 */
export class ThreeLevelPack {
  /**
   * Number of the entrance, and number of the event that the packs belong to. Both come from `activityParam`, such as
   * "1063-45".
   */
  readonly clientType: string;
  readonly eventType: string;

  constructor(readonly run: Activity) {
    const [clientType = '', ...eventTypeParts] = run.activityParam.split('-');
    this.clientType = clientType;
    this.eventType = eventTypeParts.join('-');
  }

  get event(): Activity | undefined {
    const runs = Entry.getManager('ActivityManager')?.getAllActivities();
    return runs?.find(({ type }) => String(type) === this.eventType);
  }

  /**
   * Purchases in this event run. The first access draws the player's group and stores their pay tag, so that both stay
   * the same during the event run.
   */
  get record(): ActivityGiftPack | undefined {
    const record = packRecordOf(this.run);
    if (!record) return undefined;
    record.payTagId ||= PlayerPayTagManager.userPayTag;
    if (!record.groupId) {
      record.groupId = drawGroup();
      SDKManager.Analytics.userSet('three_gift_abtest', isInGroupA(this.member(record)) ? 'A' : 'B');
    }
    return record;
  }

  get row(): ThreeLevelGiftModel | undefined {
    const rows = ThreeLevelGiftModel.modelsArray.filter(({ activityType }) => String(activityType) === this.eventType);
    return rowFor(rows, this.member(this.record));
  }

  /** The packs on sale: first the daily pack if there is one, then the others from the lowest to the highest price. */
  get gifts(): readonly GiftModel[] {
    const ids = new Set(this.record && this.row?.pid);
    const gifts = [...ids].flatMap((id) => GiftModel.getModelById(id) ?? []);
    const daily = gifts.length > PACK_COUNT ? gifts.splice(0, 1) : [];
    return [...daily, ...gifts.sort((a, b) => a.price - b.price)];
  }

  /** Number of purchases since the limit of the pack was last reset. */
  countOf(id: string): number {
    const bought = this.record?.models.find((each) => each.id === id);
    const type = GiftModel.getModelById(id)?.type ?? GiftQuotaType.Common;
    return bought && !getIsResetByType(type, bought.time ?? 0) ? (bought.coutn ?? 0) : 0;
  }

  addCount(id: string): void {
    const { record } = this;
    if (!record) return;
    const coutn = this.countOf(id) + 1;
    const known = record.models.find((each) => each.id === id);
    if (known && coutn > 1) known.coutn = coutn;
    else {
      const newRecord = make(GiftPackModelSchema, { id, coutn, time: TickManager.timestamp });
      record.models = [...record.models.filter((each) => each !== known), newRecord];
    }
  }

  isLimitedGiftSoldOut(): boolean {
    const { gifts } = this;
    const [first] = gifts;
    const isDaily = gifts.length > PACK_COUNT && first?.type === GiftQuotaType.EveryDay;
    return isDaily && first.limitNum > 0 && this.countOf(first.id) >= first.limitNum;
  }

  private member(record: ActivityGiftPack | undefined): Membership {
    const { groupId = '', payTagId = PlayerPayTagManager.userPayTag } = record ?? {};
    return { list: GROUP_A_ROW, groupId, payTagId };
  }
}
