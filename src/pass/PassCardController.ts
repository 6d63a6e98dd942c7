import { ActivityManager } from '#activity/ActivityManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { type ClientButtonType, EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { type EnActivityType, EnRewardType, type PassCardData, type RewardItem } from '#schema/pb';
import { BasePassCardViewController } from './BasePassCardViewController';
import { PassReward } from './PassReward';
import { passes } from './passes';
import { notesOfPasses, recordsOfPasses } from './records';

/** In the records of the daily tasks, `activityId` starts with this text. */
const DAILY_TASKS_PREFIX = 'main_line_id_';

/** Finds passes, delivers bought tracks to them, and deletes the records of past event runs. */
@registerClass('PassCardController')
export class PassCardController extends BaseController {
  override onGameStart(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => this.deleteObsoleteData(),
      this,
    );
  }

  /**
   * Finds a pass by its event or cup. The pass of the daily tasks shares its event type with another pass, so it is
   * found by its entrance.
   */
  getPassControllerByActivityType(
    activityType?: EnActivityType,
    cupId?: string,
    clientButtonId?: ClientButtonType,
  ): BasePassCardViewController | undefined {
    const found = this.passes.find(({ pass }) => {
      if (cupId) return pass.cups !== undefined;
      return clientButtonId ? pass.run !== undefined : pass.event === activityType && pass.run === undefined;
    });
    if (!found) Logger.warn(`Found no pass for event ${activityType}, cup "${cupId}", entrance ${clientButtonId}.`);
    return found;
  }

  getPassCardData(
    cupId?: string,
    activityType?: EnActivityType,
    clientButtonId?: ClientButtonType,
  ): PassCardData | undefined {
    return this.getPassControllerByActivityType(activityType, cupId, clientButtonId)?.getPasscardDataByCupId(cupId);
  }

  /** True if a pass can deliver this track now. */
  canTake({ itemId, amount }: RewardItem): boolean {
    return this.findSeller(itemId)?.recordForPurchase(itemId, amount) !== undefined;
  }

  /** For testers: makes `firstOpen` true for all passes until the next call. */
  gm_toggleTest(): void {
    BasePassCardViewController.forceTest = !BasePassCardViewController.forceTest;
  }

  /**
   * Delivers a bought track. `itemId` is the id in the store, `amount` the id of the event run. Returns false if no
   * pass can deliver it.
   */
  takePassCard({ type, itemId, amount }: RewardItem): boolean {
    if (type !== EnRewardType.REWARD_TYPE_NATIONAL_PASS) return false;
    const pass = this.findSeller(itemId);
    if (!pass) Logger.error(`"${itemId}" was paid, but no pass sells it.`);
    return pass?.buySuccess(pass.getRewardTypeById(itemId), itemId, amount) ?? false;
  }

  /**
   * Deletes the records of past event runs that are no longer needed, after granting unclaimed rewards of bought
   * tracks.
   */
  deleteObsoleteData(): void {
    // Without the server's list, it is unknown which event runs are over.
    if (!ActivityManager.data) return;
    for (const pass of this.passes) pass.grantForgottenRewards();
    const records = recordsOfPasses();
    const obsolete = records.filter((record) => !this.isNeeded(record));
    const { passTypes, trackOrders } = notesOfPasses();
    for (const { activityId = '', levels = 1 } of obsolete) {
      const activityType = passTypes[activityId] ?? 0;
      delete passTypes[activityId];
      delete trackOrders[activityId];
      if (activityId.startsWith(DAILY_TASKS_PREFIX) || isOnWechat()) continue;
      trackEvent('clear_pass_data', { activity_id: activityId, activity_type: activityType, bp_level: levels });
    }
    records.splice(0, records.length, ...records.filter((record) => !obsolete.includes(record)));
  }

  private get passes(): readonly BasePassCardViewController[] {
    return Object.keys(passes).flatMap(
      (name) => Entry.getControllerByName(`${name}ViewController`, BasePassCardViewController) ?? [],
    );
  }

  private isNeeded(record: PassCardData): boolean {
    const { activityId = '', cupId } = record;
    if (cupId || this.passes.some((pass) => pass.mayReceiveDelivery(record))) return true;
    if (activityId.startsWith(DAILY_TASKS_PREFIX)) return Entry.getController('MainBPController')?.isOnline() ?? true;
    return Entry.getManager('ActivityManager')?.getActivityById(activityId)?.isOnline() ?? false;
  }

  private findSeller(payId: string): BasePassCardViewController | undefined {
    return this.passes.find((pass) => pass.getRewardTypeById(payId) !== PassReward.Normal);
  }
}

const isOnWechat = (): boolean => PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat;
