import { type PopupOptions, RewardType } from '#common/rewards/FunctionsUtils';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { postponeRewards } from '#common/rewards/postponeCounters';
import type { SpineData } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { blockInput } from '#framework/views/blockInput';
import { LoadingManager } from '#framework/views/LoadingManager';
import { EnActivityType, type RewardItem } from '#schema/pb';
import { boxOf, RewardSpineName } from './RewardDefine';
import { RewardManager } from './RewardManager';
import type { RewardView } from './RewardView';
import { loadRewardWidgets } from './rewardWidgets';

/** Longest time to load the files of a box. Touches are blocked during this time. */
const LOADING_TIMEOUT_SECONDS = 15;

/** One box in the queue. */
interface BoxRequest {
  readonly type: RewardType;
  readonly rewards: readonly RewardItem[];
  readonly layer?: ViewLayer | undefined;
  readonly closeCall?: (() => void) | undefined;
  readonly extraInfo?: PopupOptions | undefined;
}

/**
 * Shows rewards in a box, but does not grant them. Boxes open one after another. If a box can't open, its `closeCall`
 * is called, too.
 */
@registerClass('RewardViewController')
export class RewardViewController extends BaseViewController<RewardView> {
  readonly spineDataMap = new Map<string, SpineData>();
  readonly spinePath = 'remote/reward/spine/';
  boxSpineName = '';
  rewardType = RewardType.COMMON;
  private readonly queue: BoxRequest[] = [];
  private current: BoxRequest | undefined;

  showRewardView(
    type = RewardType.COMMON,
    rewards: readonly RewardItem[] = [],
    closeCall?: () => void,
    extraInfo?: PopupOptions,
  ): void {
    this.request({ type, rewards, closeCall, extraInfo });
  }

  /** Like `showRewardView`, but the box can be moved to another layer. */
  showRewardViewWithReorder(
    type = RewardType.COMMON,
    rewards: readonly RewardItem[] = [],
    layer?: ViewLayer,
    closeCall?: () => void,
    extraInfo?: PopupOptions,
  ): void {
    this.request({ type, rewards, layer, closeCall, extraInfo });
  }

  showCommonRewardViewWithReorder(rewards: readonly RewardItem[], layer: ViewLayer, closeCall?: () => void): void {
    this.request({ type: RewardType.COMMON, rewards, layer, closeCall });
  }

  inCommonReward(): boolean {
    return this.rewardType === RewardType.COMMON;
  }

  override viewDidDisappear(): void {
    this.releaseRewardSpines();
    const done = this.current;
    if (done?.layer !== undefined) this.viewManager?.resetViewLayer(this);
    this.finishBox(done);
  }

  async loadRewardSpines(type: RewardType): Promise<void> {
    const box = boxOf[type] ?? this.getCommonBoxSpinName();
    for (const name of [RewardSpineName.BG, RewardSpineName.CAT, box]) await this.loadSpine(name);
    this.boxSpineName = box;
    this.rewardType = type;
  }

  async loadSpine(name: string): Promise<void> {
    const data = await Entry.getManager(AssetsManager)?.loadSpineAsync(this.spinePath + name);
    if (data) this.spineDataMap.set(name, data);
  }

  releaseRewardSpines(): void {
    for (const name of this.spineDataMap.keys()) {
      Entry.getManager(AssetsManager)?.releaseAsset(this.spinePath + name, 'spine');
    }
    this.spineDataMap.clear();
  }

  getCommonBoxSpinName(): string {
    return this.isShowActivity() ? RewardSpineName.BOX_CHRISTMAS : RewardSpineName.BOX_NORMAL;
  }

  isShowActivity(): boolean {
    const events = Entry.getManager('ActivityManager');
    return events?.isActivityOnline(EnActivityType.ACTIVITY_TYPE_CHRISTMAS) ?? false;
  }

  private request(box: BoxRequest): void {
    const rewards = box.rewards.filter((reward) => !RewardManager.isNotShowRewardIcon(reward));
    if (!rewards.length) {
      box.closeCall?.();
      return;
    }
    const countRewards = postponeRewards(rewards);
    const closeCall = () => {
      countRewards();
      return box.closeCall?.();
    };
    this.queue.push({ ...box, rewards, closeCall });
    if (!this.current) this.openNext();
  }

  private openNext(): void {
    const next = this.queue.shift();
    this.current = next;
    if (next) void this.open(next);
  }

  private async open(box: BoxRequest): Promise<void> {
    const spinner = LoadingManager.instance?.showLoading();
    // From now on, `hideView()` can cancel the box.
    this.isViewVisible = true;
    try {
      const hasOpened = await this.viewManager?.countAsLoading(this, () => blockInput(() => this.loadAndShow(box)));
      if (!hasOpened) {
        this.view?.onClose();
        this.viewDidDisappear();
      }
    } catch (error) {
      Logger.error('The reward box could not be opened. Its rewards are already in the save.', error);
      this.isViewVisible = false;
      this.releaseRewardSpines();
      // Animates the rewards without the box, so that the player sees them.
      const middle = Entry.instance?.viewContainerForLayer(ViewLayer.Top).worldPosition;
      if (middle) for (const reward of box.rewards) playGetRewardAnimation(reward, middle);
      this.finishBox(box);
    } finally {
      LoadingManager.instance?.hideLoading(spinner);
    }
  }

  /** Loads and opens the box. Resolves to false if it was hidden before it was visible. */
  private async loadAndShow(box: BoxRequest): Promise<boolean> {
    const isLate = await Promise.race([this.loadAssets(box), delayPromise(LOADING_TIMEOUT_SECONDS).then(() => true)]);
    if (isLate) throw new Error(`The files of the box took longer than ${LOADING_TIMEOUT_SECONDS} s.`);
    if (!this.isViewVisible) return false;
    const hasOpened = await new Promise<boolean>((resolve, reject) => {
      const { rewards, extraInfo } = box;
      // `shown` is false if the box was hidden during its opening animation. The box still closes normally, so it
      // counts as opened here.
      this.viewManager?.showView(this, { rewards, extraInfo }, (shown, error) =>
        error ? reject(error) : resolve(shown === false || this.isViewVisible),
      );
    });
    if (hasOpened && box.layer !== undefined) this.viewManager?.reorderViewLayer(this, box.layer);
    return hasOpened;
  }

  private async loadAssets({ type, rewards }: BoxRequest): Promise<void> {
    await this.loadRewardSpines(type);
    await loadRewardWidgets(rewards);
    // The loading took too long, so the box was skipped.
    if (!this.current) this.releaseRewardSpines();
  }

  /** Calls the callback of the box, then opens the next one. */
  private finishBox(box: BoxRequest | undefined): void {
    if (!box || this.current !== box) return;
    void Promise.resolve()
      .then(() => box.closeCall?.())
      .catch((error: unknown) => Logger.error('The callback of a reward box has failed.', error))
      .then(() => this.openNext());
  }
}
