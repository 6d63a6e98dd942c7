import { ThreeLevelGiftModel } from '#config/generated/models';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { EnActivityType, type PayOrder, EnPayPointType as Point } from '#schema/pb';
import { isCountedByEvent, orderDelivered } from '../delivery/paidMoments';
import { ThreeLevelPack } from './ThreeLevelPack';

const NAME = 'ThreeGiftController';
const COUNTED_POINTS: readonly Point[] = [Point.ACTIVITY_GIFT, Point.RANDOM_GIFT];

/** Finds the packs that are sold together with live events, and counts their purchases. */
@controller(NAME)
export class ThreeGiftController extends BaseController {
  override onInit(): void {
    isCountedByEvent.attach(
      NAME,
      (id) => ThreeLevelGiftModel.modelsArray.some(({ pid }) => pid.includes(id)) || undefined,
    );
    orderDelivered.attach(NAME, (order) => this.countOrder(order));
  }

  override onGameStart(): void {
    this.refreshObsoleteData();
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => this.refreshObsoleteData(),
      this,
    );
  }

  get packs(): readonly ThreeLevelPack[] {
    const runs = Entry.getManager('ActivityManager')?.getActivitiesByType(EnActivityType.ACTIVITY_TYPE_GIFTPACK_ONE);
    return (runs ?? []).map((run) => new ThreeLevelPack(run));
  }

  /**
   * Returns the packs for an entrance or for an event. `type` is the number of the entrance or of the event, as text.
   */
  packFor(type: string): ThreeLevelPack | undefined {
    const { packs } = this;
    const found = packs.filter(({ clientType }) => clientType === type);
    // An event run that has ended may use the same entrance, so event runs that are online come first.
    return found.find(({ run }) => run.isOnline()) ?? found[0] ?? packs.find((pack) => pack.eventType === type);
  }

  private refreshObsoleteData(): void {
    for (const { record, run } of this.packs) {
      if (record) Logger.info(`groupId: ${record.groupId},activityParam:${run.activityParam}`);
    }
  }

  private countOrder({ pointType, pid }: PayOrder): void {
    if (!COUNTED_POINTS.includes(pointType)) return;
    for (const pack of this.packs) if (pack.gifts.some(({ id }) => id === pid)) pack.addCount(pid);
  }
}
