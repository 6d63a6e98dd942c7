import { playerLevel } from '#activity/playerLevel';
import { BoardController } from '#board/registry/BoardController';
import { PlayerPayTagManager, UserPayType } from '#common/pay/PlayerPayTagManager';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { PayTagModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserAdGiftBoxDataModel } from '#data/parts/UserAdGiftBoxDataModel';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import type { RewardItem } from '#schema/pb';
import type { AdGiftBoxView } from './AdGiftBoxView';
import { AdGiftCycle } from './AdGiftCycle';

export enum AdGiftShowType {
  NONE = 0,
  /** The player tapped the entrance. */
  SHOW = 1,
  /** The window opened automatically. */
  AUTO = 2,
}

const HOUR = 3600;
const STARTED_KEY = 'ad_gift_online_time';
/** Preference key that stores `isReleased`. Set to false for each new set of boxes. */
const RELEASED_KEY = 'is_run_online_showed_button';

const hasVideos = (): boolean => getVideoManager()?.getHasVideoAd() ?? false;
const payType = (): UserPayType => Entry.getManager(PlayerPayTagManager)?.getPayType() ?? UserPayType.NONE;

/** Decides when the player is offered six gift boxes, and for how long. */
@registerClass('AdGiftBoxViewController')
export class AdGiftBoxViewController extends BaseViewController<AdGiftBoxView> {
  lastShowTime = 0;
  trigger_times = 0;
  trigger_type = AdGiftShowType.AUTO;
  private readonly cycle = new AdGiftCycle();
  private wasShown = false;

  override onGameStart(): void {
    PrefUtils.setString(STARTED_KEY, String(TickManager.timestamp));
    Entry.getManager(TimerManager)?.loopCallWithoutDelay(1, () => {
      this.refresh();
      this.announceButtonChange();
    });
  }

  get userAdGiftBoxData(): UserAdGiftBoxDataModel {
    return this.cycle.data;
  }

  /** True if the gift boxes are offered now. */
  buttonCanShow(): boolean {
    const isRunning = this.cycle.data.endShowTime >= TickManager.timestamp;
    return isRunning && this.isUnlocked && this.isReleased && hasVideos();
  }

  /** Seconds until the current boxes disappear. Negative after their end, and 3600 if there were none yet. */
  get interval(): number {
    const { endShowTime } = this.cycle.data;
    return endShowTime > 0 ? endShowTime - TickManager.timestamp : HOUR;
  }

  override showView(trigger = AdGiftShowType.AUTO, data?: unknown): void {
    this.trigger_times++;
    this.trigger_type = trigger;
    trackEvent('popup_ad_rewards_open', { trigger_type: trigger, trigger_times: this.trigger_times });
    super.showView(data);
  }

  async tryShowView(force = false): Promise<void> {
    if (!this.isAutoShowView(force)) return;
    this.lastShowTime = TickManager.timestamp;
    this.showView();
  }

  /** True if the window may open automatically. The energy must be low, unless `force` is true. */
  isAutoShowView(force = false): boolean {
    if (BoardController.curBoardType === BoardType.CHEF || payType() !== UserPayType.UnPayUser) return false;
    const energy = PlayerManager.instance?.userResData.getResourceByType(ResourceType.Power) ?? 0;
    const isWanted = force || energy <= packNumber('videoBoxEnergy');
    const pause = TickManager.timestamp - this.lastShowTime;
    return isWanted && this.buttonCanShow() && pause >= packNumber('videoBoxPause');
  }

  /** Resets the number of today's offers. Called at the daily reset. */
  refreshCount(): void {
    this.cycle.data.refresCount = 0;
  }

  refresh(force = false): void {
    const now = TickManager.timestamp;
    const { data } = this.cycle;
    const rules = PayTagModel.modelsArray.find(({ userType }) => userType === payType());
    if (!rules) return;
    const isDue =
      this.isUnlocked &&
      hasVideos() &&
      now - data.refreshTime >= rules.refreshTime * HOUR &&
      now > data.endShowTime &&
      data.refresCount < rules.limitCount;
    if (!force && !isDue) return;
    data.endShowTime = now + rules.runTime;
    data.refresCount++;
    data.refreshTime = now;
    this.cycle.fill();
    PrefUtils.setBool(RELEASED_KEY, false);
    Logger.info('---------------------refreshRaffle', data);
    PlayerManager.sync();
    this.announce();
  }

  /** Table ids of the rewards in all six boxes. */
  get randomRewards(): readonly string[] {
    if (!this.cycle.isKnown) this.refresh(true);
    return this.cycle.rows;
  }

  refreshBoxs(): void {
    this.cycle.refreshBoxs();
  }

  getRewardByModelId(id: string): RewardItem | undefined {
    return this.cycle.rewardsOf(id)[0];
  }

  /** Rewards in all six boxes, opened or not. */
  get contents(): readonly RewardItem[] {
    return this.randomRewards.flatMap((id) => this.cycle.rewardsOf(id));
  }

  /**
   * Draws one of the remaining rewards at random, grants it, and marks the box as open. Also works if the window was
   * closed.
   */
  openBox(index: number): RewardItem | undefined {
    for (let drawnReward = this.cycle.drawReward(); drawnReward; drawnReward = this.cycle.drawReward()) {
      const { id, place } = drawnReward;
      const reward = this.getRewardByModelId(id);
      if (reward) {
        this.cycle.markOpened(index, id);
        this.grant(id, reward);
        return reward;
      }
      Logger.error(`The gift box reward "${id}" is missing or empty. Drawing another one.`);
      trackEvent('ad_gift_abnormal', { reward_id: id, m_index: place });
    }
    return undefined;
  }

  private grant(id: string, reward: RewardItem): void {
    const options = { getType: GetType.AdGiftBox, price: 1, isNotShowAnimation: true, isNotSaveData: true };
    FunctionsUtils.takePbReward(reward, options);
    dispatchUnclaimedChange();
    PlayerManager.sync();
    const report = { reward_id: id, reward_type: reward.type, trigger_type: this.trigger_type };
    trackEvent('watch_ad_completed', report);
  }

  private get isUnlocked(): boolean {
    return playerLevel() >= packNumber('videoBoxLevel');
  }

  /** True if the current boxes may be offered. Paying players get them only after a delay. */
  private get isReleased(): boolean {
    if (PrefUtils.getBool(RELEASED_KEY)) return true;
    const now = TickManager.timestamp;
    const delay = payType() === UserPayType.PayUser ? packNumber('videoBoxDelay') : 0;
    const waited = Math.max(now - PrefUtils.getInt(STARTED_KEY), now - this.cycle.data.refreshTime);
    if (waited < delay) return false;
    PrefUtils.setBool(RELEASED_KEY, true);
    return true;
  }

  private announceButtonChange(): void {
    const isShown = this.buttonCanShow();
    if (isShown === this.wasShown) return;
    this.wasShown = isShown;
    this.announce();
  }

  private announce(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_ONLINE_STATUS_CHANGE);
  }
}
