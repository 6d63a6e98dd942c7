import { ActivityController } from '#activity/ActivityController';
import type { ActivityType } from '#activity/ActivityType';
import { playerLevel } from '#activity/playerLevel';
import { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import type { ClientActivityType, ClientButtonType } from '#framework/GameEnum';
import type { ResourceType } from '#framework/ResourceDefine';
import { nameOf } from '#framework/registry';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
import type { EnActivityType } from '#schema/pb';
import { orderDelivered } from '../delivery/paidMoments';

/** The packs that a live event sells, and how it offers them. */
export interface EventPacks {
  /** As the reports call the event. */
  readonly name: string;
  readonly event: EnActivityType;
  /** Its rows in the table "gifts". */
  readonly rows: ActivityType;
  /** Where the rows that are renewed with each run are others than those on sale. */
  readonly renewed?: ActivityType;
  /** A pack of another kind that is sold along. */
  readonly extra?: string;
  readonly entrance: ClientActivityType | ClientButtonType;
  /** The field of the save that remembers the run. Events may share one. */
  readonly slot: 'giftActivityIdOne' | 'giftActivityIdTwo';
  /** Seconds until the packs are offered by themselves: a row of "packs" and the usual value. */
  readonly delay: readonly [id: string, usual: number];
  /** The preference that counts how often they still are today. */
  readonly offersLeft: string;
  /** How such an offer is called in the reports. */
  readonly offerType: number;
  /** What the player collects for the event, for the reports. */
  readonly resource?: ResourceType;
}

/** The rules of a live event's packs: each run renews their limits. A subclass brings the event's settings. */
export abstract class EventPackController extends ActivityController {
  abstract readonly packs: EventPacks;

  get activityType(): EnActivityType {
    return this.packs.event;
  }

  get activityId(): string {
    const text = this.runs;
    // Older saves hold one run for all events that share the field.
    return text.includes(':') ? (runsIn(text).get(String(this.activityType)) ?? '') : text;
  }

  get levelOK(): boolean {
    return playerLevel() >= packNumber('30031', 10);
  }

  override onInit(): void {
    super.onInit();
    orderDelivered.attach(nameOf(this) ?? this.packs.name, ({ pid }) => {
      if (this.rows().some(({ id }) => id === pid)) this.report('pack_effect', { pack_type: pid });
    });
  }

  /** The packs on sale, in the order of the table. */
  rows(): readonly GiftModel[] {
    const { rows, extra } = this.packs;
    return GiftModel.modelsArray.filter(({ actType, id }) => actType === rows || id === extra);
  }

  /** A new run: everything can be bought again. */
  deleteData(): void {
    const save = PlayerManager.instance?.userData;
    const run = this.activity;
    if (!save || !run) return;
    const { slot, renewed = this.packs.rows, extra } = this.packs;
    const runs = runsIn(this.runs).set(String(this.activityType), String(run.id));
    save.activityData.giftActivityData[slot] = [...runs].map((pair) => pair.join(':')).join();
    for (const { id, actType, limitNum } of GiftModel.modelsArray) {
      const isOurs = actType === renewed || id === extra;
      if (isOurs && limitNum > 0) save.shopData.setGoodsBuyNumberById(id, limitNum);
    }
  }

  trackViewOpenEvent(triggerType: number): void {
    this.report('pack_open', { trigger_type: triggerType });
  }

  trackViewBuyEvent(id: string): void {
    this.report('pack_buy', { pack_type: id });
  }

  private get runs(): string {
    return PlayerManager.instance?.userData.activityData.giftActivityData[this.packs.slot] ?? '';
  }

  private report(event: string, more: EventParameters): void {
    const { name, resource } = this.packs;
    const held = resource === undefined ? 0 : PlayerManager.instance?.userResData.getResourceByType(resource);
    trackEvent(event, { activity_name: name, current_resource_num: held ?? 0, ...more });
  }
}

/** "36:101,37:205": a run for each event. */
function runsIn(text: string): Map<string, string> {
  const pairs = text.split(',').map((pair) => pair.split(':'));
  return new Map(pairs.flatMap(([event, run]) => (event && run ? [[event, run] as const] : [])));
}
