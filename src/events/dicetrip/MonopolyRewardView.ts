/*
 * Plays the reward of a bubble as a fixed sequence: picture, closed box, open box, contents.
 * `onOpen()` prepares the nodes and starts the flight, `showBox()` ends it, and `open()` plays the
 * rest and closes the window. `state` moves only forward, from flying to waiting to open, and each
 * step first checks that the one before it is current. Taps and the end of a tween can therefore
 * call the same step without running it twice.
 */
import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import type { RewardItem } from '#schema/pb';
import { showContents } from '#shell/rewards/showContents';
import { setTripPicture } from './setTripPicture';
import { MonopolyEventType } from './things';

interface WonReward {
  readonly eventType: MonopolyEventType;
  /** Id of the reward bundle. Its rewards are already in the save. */
  readonly propId: string;
  /** World position of the reward on the board. */
  readonly from: Point | undefined;
}

/**
 * Shows the reward of a bubble. It moves to the middle of the screen and becomes a box. When the box opens, its rewards
 * are animated to their targets.
 */
@registerClass('MonopolyRewardView')
export class MonopolyRewardView extends BaseView<'remote/-activity/-christmas/monopolyreward/prefab/monopoly_reward_view'> {
  private rewards: readonly RewardItem[] = [];
  /**
   * Name of the node with the box for this reward. The `spine` getter reads it, so it must be set
   * before the box is shown.
   */
  private box: 'spine_box' | 'spine_gift' = 'spine_box';
  private state: 'flying' | 'waiting' | 'open' = 'flying';

  override onInit(): void {
    this.addClickEventListenerByName('pass_btn', () => this.showBox());
    this.addClickEventListenerByName('open_btn', () => void this.open());
  }

  override onOpen({ eventType, propId, from }: WonReward): void {
    this.rewards = FunctionsUtils.convertConfigPropsToPbDatas(propId);
    this.box = eventType === MonopolyEventType.LIMITED_TIME_REWARD ? 'spine_gift' : 'spine_box';
    this.state = 'flying';
    // Hides what an earlier reward may have left visible, since each opening starts with the
    // picture alone.
    for (const name of ['spine_box', 'spine_gift', 'open_btn', 'reward_container'] as const)
      this.setNodeActive(name, false);
    this.setNodeActive('pass_btn', true);
    showContents(this, this.rewards, amountText);
    const award = this.getNodeWithName('award');
    if (!award) return;
    setTripPicture(this, award.getComponent(Sprite), `award_${eventType}`);
    // The flight leaves the picture enlarged and `showBox()` hides it, so both are reset before
    // the next flight.
    Object.assign(award, { active: true, scale: 1 });
    // `from` is a world position and must be converted to the space of this view. Without it, the
    // picture starts in the middle and only grows.
    award.position = from ? this.boundNode.toLocal(from) : ZERO;
    tween(award)
      .to(0.5, { x: 0, y: 0, scale: 2.68 }, { easing: 'cubicOut' })
      .call(() => this.showBox())
      .start();
  }

  private get spine(): Skeleton | undefined {
    return this.getComponentWithName(this.box, Skeleton);
  }

  private showBox(): void {
    // Reached from the end of the flight and from a tap on `pass_btn`; whichever comes second
    // finds another state and stops here.
    if (this.state !== 'flying') return;
    this.state = 'waiting';
    const award = this.getNodeWithName('award');
    // After a tap the flight may still be running, so it is stopped before the picture is hidden.
    if (award) engine.tweens.stopAllByTarget(award);
    for (const name of ['award', 'pass_btn'] as const) this.setNodeActive(name, false);
    this.setNodeActive('open_btn', true);
    this.setNodeActive(this.box, true);
    this.spine?.setAnimation('ready-open', true);
    // If the player has reached the goal, the box opens without a tap, because the result of the match comes next.
    if (Entry.getController('ChristmasController')?.trip.hasReachedGoal) void this.open();
  }

  private async open(): Promise<void> {
    if (this.state !== 'waiting') return;
    this.state = 'open';
    this.setNodeActive('open_btn', false);
    playSound(AudioPath.REWARD_OPEN);
    await this.spine?.play('open');
    const goods = this.getNodeWithName('reward_container');
    // The window can close during the opening animation, so this is checked again after each wait.
    if (!goods || !this.isActive()) return;
    goods.active = true;
    goods.scale = 0.4;
    await tween(goods).to(0.5, { scale: 1 }, { easing: 'sineIn' }).delay(0.3).finished();
    if (!this.isActive()) return;
    // Runs while the contents are still visible and at full scale, so the rewards start from where
    // the player sees them. The container is hidden only afterwards.
    this.rewards.forEach((reward, i) => {
      const cell = this.getNodeWithName(`reward_${i}` as 'reward_0');
      if (cell) playGetRewardAnimation(reward, cell.worldPosition);
    });
    goods.active = false;
    // Keeps the window for another half second after the rewards have set off.
    await delayPromise(0.5);
    if (this.isActive()) this.viewController?.hideView();
  }
}
