import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { Logger } from '#framework/host/Logger';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { TweenUtils } from '#framework/widgets/TweenUtils';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { Track } from '../PassReward';
import { rewardPosition } from './rewardPosition';

const FRAME_SECONDS = 0.033;
/**
 * Animation of a claimed reward. `delay` and `time` are in seconds. `shrinks` is the progress, from 0 to 1, at which
 * the reward starts to shrink.
 */
const MOVE_ANIMATION = { delay: 0.05, time: 0.5, shrinks: 0.6 } as const;
const ARC_HEIGHT = 350;
/** Opacity of the shade over a claimed reward, from 0 to 255. */
const SHADE_OPACITY = 150;

/** The rewards of one level on one track. */
export class BasePassRewardItem extends ChildView {
  /** True if the reward was already claimed but is shown as unclaimed until its animation has ended. */
  isHeld = false;
  private index = 0;

  constructor(
    page: BaseView,
    private readonly rules: BasePassCardViewController,
    readonly track: Track,
  ) {
    super(page);
  }

  override onInit(): void {
    this.addClickEventListenerByName('claim_btn', () => void this.claim());
  }

  showLevel(index: number): void {
    const isOther = index !== this.index;
    this.index = index;
    const level = this.rules.showModels[index];
    const rewards = level ? this.rules.rewardsOf(level, this.track) : [];
    this.getNodeWithName('reward')?.children.forEach((slot, place) => {
      const reward = rewards[place];
      slot.active = reward !== undefined;
      if (!reward) return;
      const {
        x,
        scale,
        amountPosition: amount,
        amountScale: textScale,
      } = rewardPosition(place, rewards.length, this.boundNode.width);
      Object.assign(slot, { x, scale });
      const picture = slot.child('picture')?.getComponent(Sprite);
      // Removes the old picture, which would be wrong while the new one is loading.
      if (isOther) RewardManager.showReward(picture, undefined);
      RewardManager.showReward(picture, reward);
      const label = slot.child('amount')?.getComponent(Label);
      if (!label) return;
      Object.assign(label.node, { position: amount, scale: textScale });
      label.text = amountText(reward);
    });
    this.refresh();
  }

  refresh(): void {
    const { isOwned, isClaimed, isReady } = this;
    this.setNodeActive('ready', isReady);
    this.setNodeActive('claim_btn', isReady && !this.isHeld);
    for (const name of ['mask', 'done']) this.setNodeActive(name, isClaimed);
    this.setNodeActive('lock', !isOwned);
    this.shine(isReady);
  }

  /** Hides the claim button until the next `refresh`. */
  tempHideAllBtn(): void {
    if (this.isReady) this.setNodeActive('claim_btn', false);
  }

  /** If the player can claim the reward, animates it and shows it as claimed. Does not change the save. */
  async doScaleAnim(): Promise<void> {
    if (!this.isReady) return;
    const { boundNode: node } = this;
    await tween(node)
      .to(7 * FRAME_SECONDS, { scale: 0.75 })
      .to(7 * FRAME_SECONDS, { scale: 1.05 })
      .to(8 * FRAME_SECONDS, { scale: 1 })
      .finished();
    if (!this.isValid()) return;
    for (const name of ['ready', 'claim_btn']) this.setNodeActive(name, false);
    for (const name of ['mask', 'done']) this.setNodeActive(name, true);
    this.shine(false);
    const veil = this.getComponentWithName('mask', Opacity);
    if (veil)
      void tween(veil)
        .set({ opacity: 0 })
        .to(2 * FRAME_SECONDS, { opacity: SHADE_OPACITY })
        .finished();
    const check = this.getNodeWithName('done');
    if (check) await FunctionsUtils.doCheckScaleAnim(check).finished();
  }

  /** Enlarges the pictures of the rewards for a moment, but not the amounts. */
  async showRewardAnimation(): Promise<void> {
    const gifts = (this.getNodeWithName('reward')?.children ?? []).filter(({ active }) => active);
    this.setNodeActive('lock', false);
    await Promise.all(
      gifts.map((rewardNode) => {
        const picture = rewardNode.child('picture');
        return (
          picture &&
          tween(picture)
            .delay(0.5)
            .to(0.5, { scale: 1.6 }, { easing: 'backOut' })
            .delay(1)
            .to(0.5, { scale: 1 })
            .finished()
        );
      }),
    );
    if (this.isValid()) this.refresh();
  }

  /** Moves the rewards to a world position, then shows them as claimed. */
  async moveRewards(target: Point): Promise<void> {
    const gifts = (this.getNodeWithName('reward')?.children ?? []).filter(({ active }) => active);
    await Promise.all(gifts.map((rewardNode) => moveReward(rewardNode, target)));
    if (!this.isValid()) return;
    this.isHeld = false;
    this.refresh();
  }

  private get isOwned(): boolean {
    return this.rules.getUnlockStateByType(this.track);
  }

  private get isClaimed(): boolean {
    return !this.isHeld && this.rules.getRewarded(this.track, this.rules.showModels[this.index]?.id ?? '');
  }

  private get isReady(): boolean {
    return this.isOwned && this.index < this.rules.reachedLevels && !this.isClaimed;
  }

  private async claim(): Promise<void> {
    try {
      await this.rules.claimReward(this.index, this.track);
    } catch (error) {
      Logger.warn(`Can't claim the reward of level ${this.index + 1}. It stays unclaimed.`, error);
    }
  }

  private shine(isReady: boolean): void {
    const light = this.getNodeWithName('lightSprite');
    if (!light || light.active === isReady) return;
    light.active = isReady;
    if (isReady) tween(light).by(5, { angle: 180 }).repeatForever().start();
    else engine.tweens.stopAllByTarget(light);
  }
}

/** Moves a reward along a curve and shrinks it at the end. Afterwards, puts it back to its old position. */
async function moveReward(rewardNode: Node, target: Point): Promise<void> {
  const { position: start, scaleX: scale, parent } = rewardNode;
  const amount = rewardNode.child('amount');
  const end = parent?.toLocal(target) ?? start;
  const control = { x: (start.x + end.x) / 2, y: start.y + ARC_HEIGHT };
  if (amount) amount.active = false;
  await tween(rewardNode)
    .delay(MOVE_ANIMATION.delay)
    .progress(MOVE_ANIMATION.time, (t) => {
      const at = (from: number, by: number, to: number) => TweenUtils.twoBezier(t, from, by, to);
      rewardNode.position = { x: at(start.x, control.x, end.x), y: at(start.y, control.y, end.y) };
      rewardNode.scale =
        scale *
        (t < MOVE_ANIMATION.shrinks ? 1 : 1 - ((t - MOVE_ANIMATION.shrinks) / (1 - MOVE_ANIMATION.shrinks)) * 0.8);
    })
    .finished();
  if (!rewardNode.isValid) return;
  Object.assign(rewardNode, { position: start, scale });
  if (amount) amount.active = true;
}
