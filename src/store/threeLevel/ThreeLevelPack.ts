import type { Activity } from '#activity/Activity';
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { GiftModel, ThreeLevelGiftModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/TickManager';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { type ActivityGiftPack, GiftPackModelSchema } from '#schema/pb';
import { packRecordOf } from '../eventPacks/giftCounts';
import { drawGroup, isInGroupA, type Membership, rowFor } from '../offers/playerGroups';
import { GiftQuotaType, getIsResetByType } from '../packs/quotas';

const GROUPS_OF_A = '9990044';
/** With more gifts than these, the first one is a small thing for every day. */
const SIZES = 3;

/** One run of the gifts that are sold beside another live event: what this player can buy of it, and how often he has. */
export class ThreeLevelPack {
  /** The type of its entrance, and that of the event which it follows. */
  readonly clientType: string;
  readonly followedType: string;

  constructor(readonly run: Activity) {
    const [clientType = '', ...followed] = run.activityParam.split('-');
    this.clientType = clientType;
    this.followedType = followed.join('-');
  }

  get followed(): Activity | undefined {
    const runs = Entry.getManager('ActivityManager')?.getAllActivities();
    return runs?.find(({ type }) => String(type) === this.followedType);
  }

  /** With its first look at a run the player is drawn into a group, and stays what he pays now. */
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
    const rows = ThreeLevelGiftModel.modelsArray.filter(
      ({ activityType }) => String(activityType) === this.followedType,
    );
    return rowFor(rows, this.member(this.record));
  }

  /** From the cheapest to the dearest, the daily one before them. */
  get gifts(): readonly GiftModel[] {
    const ids = new Set(this.record && this.row?.pid);
    const gifts = [...ids].flatMap((id) => GiftModel.getModelById(id) ?? []);
    const daily = gifts.length > SIZES ? gifts.splice(0, 1) : [];
    return [...daily, ...gifts.sort((a, b) => a.price - b.price)];
  }

  /** How often a gift was bought since its limit began anew. */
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
      const begun = make(GiftPackModelSchema, { id, coutn, time: TickManager.timestamp });
      record.models = [...record.models.filter((each) => each !== known), begun];
    }
  }

  isLimitedGiftSoldOut(): boolean {
    const { gifts } = this;
    const [first] = gifts;
    const isDaily = gifts.length > SIZES && first?.type === GiftQuotaType.EveryDay;
    return isDaily && first.limitNum > 0 && this.countOf(first.id) >= first.limitNum;
  }

  private member(record: ActivityGiftPack | undefined): Membership {
    const { groupId = '', payTagId = PlayerPayTagManager.userPayTag } = record ?? {};
    return { list: GROUPS_OF_A, groupId, payTagId };
  }
}
