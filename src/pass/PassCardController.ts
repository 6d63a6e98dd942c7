import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { type ClientButtonType, EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { type EnActivityType, EnRewardType, type PassCardData, type RewardItem } from '#schema/pb';
import { BasePassCardViewController } from './BasePassCardViewController';
import { PassReward } from './PassReward';
import { passes } from './passes';
import { recordsOfPasses } from './records';

/** Of the records of the daily tasks' pass, which has no run among the live events. */
const MAIN_LINE = 'main_line_id_';

/** Knows all passes: finds one, hands bought tracks to theirs, and clears away the records of runs that are over. */
@registerClass('PassCardController')
export class PassCardController extends BaseController {
  override onGameStart(): void {
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
      () => this.deleteObsoleteData(),
      this,
    );
  }

  /** Two passes may share an event: the one with a run of its own is found by its entrance alone. */
  getPassControllerByActivityType(
    activityType?: EnActivityType,
    cupId?: string,
    clientButtonId?: ClientButtonType,
  ): BasePassCardViewController | undefined {
    const found = this.passes.find(({ pass }) => {
      if (cupId) return pass.cups !== undefined;
      return clientButtonId ? pass.run !== undefined : pass.event === activityType && pass.run === undefined;
    });
    if (!found) Logger.warn(`No pass belongs to event ${activityType}, cup "${cupId}", entrance ${clientButtonId}.`);
    return found;
  }

  getPassCardData(
    cupId?: string,
    activityType?: EnActivityType,
    clientButtonId?: ClientButtonType,
  ): PassCardData | undefined {
    return this.getPassControllerByActivityType(activityType, cupId, clientButtonId)?.getPasscardDataByCupId(cupId);
  }

  /** Somebody can credit this track: only then its order counts as delivered. */
  canTake({ itemId, amount }: RewardItem): boolean {
    return this.sellerOf(itemId)?.recordForPurchase(itemId, amount) !== undefined;
  }

  /** For testers: each pass opens as if for the first time, until this is called again. */
  gm_toggleTest(): void {
    BasePassCardViewController.forceTest = !BasePassCardViewController.forceTest;
  }

  /** A bought track arrives: the row of the store says for which pass, the amount for which of its runs. */
  takePassCard({ type, itemId, amount }: RewardItem): boolean {
    if (type !== EnRewardType.REWARD_TYPE_NATIONAL_PASS) return false;
    const pass = this.sellerOf(itemId);
    if (!pass) Logger.error(`"${itemId}" was paid, and no pass sells it.`);
    return pass?.buySuccess(pass.getRewardTypeById(itemId), itemId, amount) ?? false;
  }

  /** Records of cups stay for the next run of their cup. */
  deleteObsoleteData(): void {
    for (const pass of this.passes) pass.payForgotten();
    const records = recordsOfPasses();
    const gone = records.filter((record) => !this.isNeeded(record));
    for (const { activityId = '', activityType = 0, levels = 1 } of gone) {
      if (activityId.startsWith(MAIN_LINE) || isOnWechat()) continue;
      trackEvent('clear_pass_data', { activity_id: activityId, activity_type: activityType, bp_level: levels });
    }
    records.splice(0, records.length, ...records.filter((record) => !gone.includes(record)));
  }

  private get passes(): readonly BasePassCardViewController[] {
    return Object.keys(passes).flatMap(
      (name) => Entry.getControllerByName(`${name}ViewController`, BasePassCardViewController) ?? [],
    );
  }

  private isNeeded(record: PassCardData): boolean {
    const { activityId = '', cupId } = record;
    if (cupId || this.passes.some((pass) => pass.awaitsDelivery(record))) return true;
    if (activityId.startsWith(MAIN_LINE)) return Entry.getController('MainBPController')?.isOnline() ?? true;
    return Entry.getManager('ActivityManager')?.getActivityById(activityId)?.isOnline() ?? false;
  }

  private sellerOf(payId: string): BasePassCardViewController | undefined {
    return this.passes.find((pass) => pass.getRewardTypeById(payId) !== PassReward.Normal);
  }
}

/** There the server reports it. */
const isOnWechat = (): boolean => PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat;

declare module '#framework/Controllers' {
  interface Controllers {
    PassCardController: PassCardController;
  }
}
