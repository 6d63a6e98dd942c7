import { ActivityController } from '#activity/ActivityController';
import { newDay } from '#activity/day/newDay';
import { playerLevel } from '#activity/playerLevel';
import { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { nameOf } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import type { EnActivityType } from '#schema/pb';
import { orderDelivered } from '../delivery/paidMoments';
import { GiftPackController } from '../packs/GiftPackController';
import type { EventPacks } from './EventPacks';

/** The rules for the packs of a live event. Purchase limits are reset in each event run. */
export abstract class EventPackController extends ActivityController {
  abstract readonly packs: EventPacks;

  get activityType(): EnActivityType {
    return this.packs.event;
  }

  get activityId(): string {
    const text = this.runs;
    // Older saves contain only the id of an event run, without the number of its event.
    return text.includes(':') ? (parseRuns(text).get(String(this.activityType)) ?? '') : text;
  }

  get levelOK(): boolean {
    return playerLevel() >= packNumber('eventLevel');
  }

  override onInit(): void {
    super.onInit();
    const name = nameOf(this) ?? '';
    orderDelivered.attach(name, ({ pid }) => {
      if (this.rows().some(({ id }) => id === pid)) this.report('pack_effect', { pack_type: pid });
    });
    newDay.attach(name, () => Entry.getController(GiftPackController)?.checkResetAllGiftBox(this.rows()));
  }

  /** Packs of this event, sorted as in the table "gifts". */
  rows(): readonly GiftModel[] {
    const { rows, daily } = this.packs;
    return GiftModel.modelsArray.filter(({ actType, id }) => actType === rows || id === daily);
  }

  /**
   * Packs, sorted as in the window: the daily pack first. Without a daily pack, the last pack of the table comes first.
   */
  shownRows(): readonly GiftModel[] {
    const { daily } = this.packs;
    const rows = this.rows();
    if (daily === undefined) return rows.toReversed();
    return [...rows].sort((a, b) => Number(b.id === daily) - Number(a.id === daily));
  }

  get isDailySoldOut(): boolean {
    const row = this.rows().find(({ id }) => id === this.packs.daily);
    return row !== undefined && row.limitNum > 0 && Entry.getController(GiftPackController)?.leftOf(row) === 0;
  }

  /** Resets the purchase limits at the start of an event run. */
  deleteData(): void {
    const save = PlayerManager.instance?.userData;
    const run = this.activity;
    if (!save || !run) return;
    const runs = parseRuns(this.runs).set(String(this.activityType), String(run.id));
    save.activityData.giftActivityData[this.slot] = [...runs].map((pair) => pair.join(':')).join();
    for (const { id, limitNum } of this.rows()) {
      if (limitNum > 0) save.shopData.setGoodsBuyNumberById(id, limitNum);
      save.shopData.removeTriggeredGifts(id);
    }
  }

  trackViewOpenEvent(type = 0): void {
    const { opened, name } = this.packs.report;
    if (opened === 'pack_open') this.report(opened, { trigger_type: type });
    else if (opened === 'puzzle_gift_open') trackEvent(opened, { trigger_type: type });
    else trackEvent(opened, { activity_name: name, open_type: type });
  }

  trackPackEvent(): void {
    const { trigger } = this.packs.report;
    if (trigger) trackEvent('ActivityGiftTrigger', { gift_id: trigger });
  }

  trackViewBuyEvent(id: string): void {
    this.report('pack_buy', { pack_type: id });
  }

  private get slot(): NonNullable<EventPacks['slot']> {
    return this.packs.slot ?? 'giftActivityIdOne';
  }

  private get runs(): string {
    return PlayerManager.instance?.userData.activityData.giftActivityData[this.slot] ?? '';
  }

  private report(event: string, more: EventParameters): void {
    const { name, resource } = this.packs.report;
    const held = resource === undefined ? 0 : PlayerManager.instance?.userResData.getResourceByType(resource);
    trackEvent(event, { activity_name: name, current_resource_num: held ?? 0, ...more });
  }
}

/** Parses a text such as "36:101,37:205" into event numbers and the ids of their last event runs. */
function parseRuns(text: string): Map<string, string> {
  const pairs = text.split(',').map((pair) => pair.split(':'));
  return new Map(pairs.flatMap(([event, run]) => (event && run ? [[event, run] as const] : [])));
}
