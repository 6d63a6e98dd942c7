/*
 * Plays back the result of a round that is already settled; only sharing changes saved data from
 * here. Opening writes the final texts, places the milestone marks and hides the four parts. When
 * the window's own animation is over, a list of steps reveals the parts in order, counts up the
 * earned amounts and fills the bar from mark to mark. The steps and the skip path work on the same
 * nodes, so both have to end in the same picture.
 */
import { showRewards } from '#common/rewards/showRewards';
import { ClipPlayer } from '#engine/components/ClipPlayer';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ShareType } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { buildSettings } from '#platform/buildSettings';
import { PlatformManager } from '#platform/PlatformManager';
import { RewardManager, RewardStyle } from '#shell/rewards/RewardManager';
import { TaskRewardType } from '#tasks/TaskInterface';
import { decorateWindow } from './decorateWindow';
import { earnedIcon } from './earnedIcon';
import type { Settlement } from './LoopEvent';
import { MilestoneMark } from './MilestoneMark';
import { milestoneProgress } from './milestoneProgress';
import type { SettledRound } from './showSettlement';

const SHARE_PICTURE = `${buildSettings.shareHost}/ormelMerge/wxshare/workshop.jpg`;
const PARTS = ['container_0', 'container_3', 'container_4', 'container_5'] as const;
const REWARD_INDEXES = [0, 1] as const;
/** Duration of one rotation of the light, and of the progress bar's movement to the next milestone. */
const [TURN_SECONDS, MILESTONE_SECONDS] = [10, 0.5];

/** Window with the result of a timed round. It shows one part after the other. A tap shows everything at once. */
@registerClass('WorkshopSettleView')
export class WorkshopSettleView extends BaseView<'remote/-activity/-workShop/settle/prefab/workshop_settle_view'> {
  private opened: SettledRound | undefined;
  /**
   * In the order of the milestones, so a mark is found by the place of its milestone.
   */
  private milestoneMarks: readonly MilestoneMark[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('ensure_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('share_btn', () => this.share());
    for (const name of ['guang_0', 'guang_1'] as const) {
      const light = this.getNodeWithName(name);
      // The turn is relative to the current angle, so each repetition continues without a jump.
      if (light) tween(light).by(TURN_SECONDS, { angle: 360 }).repeatForever().start();
    }
  }

  override onOpen(settledRound: SettledRound): void {
    this.opened = settledRound;
    const { result } = settledRound;
    decorateWindow(this, settledRound.run.helperSkin)?.setAnimation('idle', true);
    this.setText('task_complete_count', result.orders);
    this.showOrderRewards(result);
    this.showMilestones(result);
    this.showShare();
    // The parts are hidden only after they are filled, so revealing one later needs no more than
    // activating and scaling it.
    for (const name of PARTS) this.setNodeActive(name, false);
  }

  override onOpenAnimationComplete(): void {
    void this.playAnimations();
  }

  private async playAnimations(): Promise<void> {
    const { result } = this.opened ?? {};
    if (!result) return;
    const helper = this.getComponentWithName('helper', Skeleton);
    const progress = milestoneProgress(result.milestones, result.orders);
    // Each entry is a function, so its animation begins only when its turn comes. Reached
    // milestones are matched to marks by place, which relies on them being the first ones of the
    // full list. With 4 milestones, the second one reached has place 1 and fills the bar to (1 +
    // 1) / 4 = 0.5.
    const steps = [
      () => this.scaleIn('container_0', 0.7, 0.3),
      async () => {
        // Nothing is awaited in this step, so the next part appears while the cheering still
        // plays.
        playSound(AudioPath.SFX_WINNING);
        void this.getComponentWithName('cheer', ClipPlayer)?.play();
        void helper?.playInto('victory', 'idle');
      },
      () => {
        // Opening has already activated the slots that have a reward. They are hidden again before
        // their container appears, so that showCount can bring them in one by one.
        for (const index of REWARD_INDEXES) this.setNodeActive(`reward_item_${index}`, false);
        this.setNodeActive('container_3', true);
        return Promise.resolve();
      },
      ...REWARD_INDEXES.map((index) => () => this.showCount(result, index)),
      () => this.scaleIn('container_4', 0.7, 0.3),
      ...result.reachedMilestones.map(
        (_, place) => () => this.fillToMilestone(place, (place + 1) / result.milestones.length),
      ),
      () => this.animateBar(progress.share, progress.shareToNext * MILESTONE_SECONDS),
      () => this.scaleIn('container_5', 0.3, 0),
    ];
    await playSkippable(this, steps, () => this.showAll(result, progress.share));
  }

  private showAll(result: Settlement, share: number): void {
    const bar = this.getComponentWithName('progress_bg', ProgressBar);
    if (bar) {
      // A tween that is still running would overwrite the final value set below.
      engine.tweens.stopAllByTarget(bar);
      bar.progress = share;
    }
    for (const name of [...PARTS, 'reward_item_0', 'reward_item_1'] as const) {
      const node = this.getNodeWithName(name);
      if (!node) continue;
      // This also stops the count-up of showCount, because that tween runs on the reward node.
      // Stopping alone could leave a node at a scale between 0.4 and 1, so the scale is set
      // afterwards.
      engine.tweens.stopAllByTarget(node);
      node.scale = 1;
      node.active = true;
    }
    // Has to follow the loop, which activates both reward slots: this hides a slot without a
    // reward again and replaces a half-counted number with the full one.
    this.showOrderRewards(result);
    this.milestoneMarks.forEach((mark, place) => {
      mark.showReached(place < result.reachedMilestones.length);
    });
  }

  /**
   * Slots follow the order in which the reward types were first earned in the round. With a single
   * type, the second slot stays hidden.
   */
  private showOrderRewards({ orderRewards }: Settlement): void {
    for (const index of REWARD_INDEXES) {
      const reward = orderRewards[index];
      this.setNodeActive(`reward_item_${index}`, reward !== undefined);
      this.setText(`earned_count_${index}`, reward?.count ?? '');
      this.getComponentWithName(`earned_icon_${index}`, Sprite)?.setFrameByName(earnedIcon(reward?.type));
    }
  }

  private showMilestones({ milestones }: Settlement): void {
    const bar = this.getComponentWithName('progress_bg', ProgressBar);
    const place = this.getNodeWithName('marks');
    const template = this.getPrefabWithName('progress_node');
    if (!bar || !place || !template) return;
    bar.progress = 0;
    const { width } = bar.node;
    this.milestoneMarks = milestones.map((milestone, index) => {
      const mark = new MilestoneMark(this);
      const node = instantiate(template);
      place.addChild(node);
      // Marks are evenly spaced, whatever their order counts are, and the last one sits at the
      // right end. For a width of 400 and 4 milestones, x is -100, 0, 100 and 200.
      node.x = (width / milestones.length) * (index + 1) - width / 2;
      mark.bindNode(node);
      mark.setMilestone(milestone);
      mark.showReached(false);
      return mark;
    });
  }

  private async scaleIn(
    name: (typeof PARTS)[number] | 'reward_item_0' | 'reward_item_1',
    time: number,
    pauseSeconds: number,
  ) {
    const node = this.getNodeWithName(name);
    if (!node) return;
    node.active = true;
    // The pause is part of the awaited tween, so it holds back the next step: 0.7 and 0.3 make one
    // second for the first part.
    await tween(node).set({ scale: 0.4 }).to(time, { scale: 1 }, { easing: 'backOut' }).delay(pauseSeconds).finished();
  }

  private async showCount({ orderRewards }: Settlement, index: (typeof REWARD_INDEXES)[number]): Promise<void> {
    const reward = orderRewards[index];
    const node = this.getNodeWithName(`reward_item_${index}`);
    if (!reward || !node) return;
    const name = `earned_count_${index}` as const;
    // Clears the full amount written on opening, which would otherwise show while the slot grows.
    this.setText(name, '');
    await this.scaleIn(`reward_item_${index}`, 0.5, 0.1);
    // Stars skip the count-up and get their number at once. For other types the amount is rounded
    // up on the way: 30 at a ratio of 0.25 shows 8.
    if (reward.type !== TaskRewardType.RewardStar)
      await tween(node)
        .progress(1, (ratio) => this.setText(name, Math.ceil(reward.count * ratio)))
        .finished();
    this.setText(name, reward.count);
  }

  private async fillToMilestone(place: number, share: number): Promise<void> {
    // The mark changes only after the bar has arrived at it.
    await this.animateBar(share, MILESTONE_SECONDS);
    this.milestoneMarks[place]?.showReached(true);
  }

  private async animateBar(share: number, time: number): Promise<void> {
    const bar = this.getComponentWithName('progress_bg', ProgressBar);
    if (bar) await tween(bar).to(time, { progress: share }).finished();
  }

  private showShare(): void {
    const canShare = PlatformManager.instance.platform?.enableShare() ?? false;
    // Empty once a result was shared today. The button then stays, but the reward beside it
    // disappears.
    const [reward] = this.opened?.run.shareReward ?? [];
    this.setNodeActive('share_btn', canShare);
    this.setNodeActive('share_reward_container', canShare && reward !== undefined);
    const picture = this.getComponentWithName('share_reward_icon', Sprite);
    if (!reward || !picture) return;
    void RewardManager.loadRewardSprite(reward.type, reward.itemId, picture, RewardStyle.Box, reward.amount);
    this.setText('share_reward_count', `×${reward.amount}`);
  }

  private share(): void {
    const { run, result } = this.opened ?? {};
    if (!run || !result) return;
    const title = i18nManager.getLabel('workshop_share', [result.orders]);
    PlatformManager.instance.platform?.share({ title, imageUrl: SHARE_PICTURE, query: '' }, ShareType.Workshop);
    // The list is filled only for the first share of the day, so later shares open no reward
    // window.
    const rewards = run.claimShareReward();
    if (rewards.length) void showRewards(rewards);
    // Reads the share reward again, now that the share is counted, and so hides it.
    this.showShare();
  }
}
