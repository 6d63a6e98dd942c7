/*
 * Shows a group's reward once its cards are complete, and lets the player claim it. Opening the
 * window stores the group, builds the reward icons and makes the animated parts transparent; then
 * one asynchronous sequence reveals everything with fixed delays. That sequence doesn't wait for
 * its tweens, so the delays have to match their lengths. The claim button sends the request for
 * the stored group, and the window closes whatever the result is.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { Prefab } from '#engine/assets/assets';
import { opacityOf } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { RewardItem } from '#schema/pb';
import { CollectRewardCount } from '#shell/rewards/CollectRewardCount';
import { CollectRewardIcon } from '#shell/rewards/CollectRewardIcon';
import { CollectRewardLight } from '#shell/rewards/CollectRewardLight';
import { CardController } from '../CardController';
import { AnimFrameTime as FRAME_SECONDS } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import type { CardGroupData } from '../records/CardGroupData';
import { SingleCardView } from '../singlecard/SingleCardView';
import { createFan, type Pose } from './fan';
import { stopMoving } from './list/LayerView';

/**
 * Steps run one after the other. The length of the first one is also the time in which `appear`
 * fades the node in.
 */
type Steps = readonly (readonly [seconds: number, scale: number])[];

/** Steps of an animation in which a node grows slightly too large, and then shrinks to its normal size. */
const POP_STEPS: Steps = [
  [0.2, 1.07],
  [5 * FRAME_SECONDS, 1],
];
/**
 * Overshoots to 1.1, dips to 0.97 and settles at 1, in 13 frames altogether (about 0.43 seconds).
 */
const BOUNCE_STEPS: Steps = [
  [5 * FRAME_SECONDS, 1.1],
  [4 * FRAME_SECONDS, 0.97],
  [4 * FRAME_SECONDS, 1],
];

/**
 * The reward window of a complete group. Its cards fan out first, then the name, the reward and the claim button
 * appear.
 */
@registerClass('CardCollectRewardView')
export class CardCollectRewardView extends BaseView<'remote/-card/collectreward/prefab/card_collect_reward_view'> {
  /**
   * Set by the first opening and never reset, so it also tells `onOpen` that the window is already
   * filled.
   */
  private group: CardGroupData | undefined;
  /**
   * True while a request is running, so that a second click doesn't send another one.
   */
  private isClaiming = false;

  override onInit(): void {
    this.addClickEventListenerByName('reward_btn', () => void this.claim());
  }

  override onOpen(group?: CardGroupData): void {
    // Opening again would add the reward parts a second time and start a second animation.
    if (!group || this.group) return;
    this.group = group;
    const name = this.getComponentWithName('group_name', i18nLabel);
    if (name) name.string = group.name;
    this.showRewards(FunctionsUtils.convertConfigPropsToPbDatas(group.rewardPropId));
    // Must happen before the animation starts, because `appear` only animates from the scale and
    // opacity that a node has at that moment.
    for (const [node, scale] of this.animatedParts) {
      node.scale = scale;
      opacityOf(node).opacity = 0;
    }
    void this.playAnimation(group);
  }

  override onDestroy(): void {
    // The light's rotation and pulse repeat forever, so they don't end by themselves.
    stopMoving(this.getNodeWithName('light'));
  }

  /** Nodes that appear after the cards, each with its scale at the start of the animation. */
  private get animatedParts(): readonly (readonly [Node, number])[] {
    const { letters } = this;
    const [name, reward, button] = [
      this.getNodeWithName('group_name'),
      this.getNodeWithName('reward_container'),
      this.getNodeWithName('reward_btn'),
    ];
    const animatedParts = [
      ...letters.map((letter) => [letter, 0.5] as const),
      [name, 0.3],
      [reward, 0.5],
      [button, 0.5],
    ] as const;
    // Leaves out nodes that the prefab doesn't have, so callers needn't check for them.
    return animatedParts.flatMap(([node, scale]) => (node ? [[node, scale] as const] : []));
  }

  private get letters(): readonly Node[] {
    return this.getNodeWithName('title')?.children ?? [];
  }

  private async playAnimation(group: CardGroupData): Promise<void> {
    playSound(AudioPath.WILD_CARD_SHOW);
    this.animateLight();
    const prefab = await CardHelper.loadSingleCardPrefab();
    // The window may have been closed while the prefab was loading.
    if (!this.isValid()) return;
    // Without the prefab there are no cards, but the remaining steps still run, so the claim
    // button appears anyway.
    const cards = prefab ? this.createCards(group, prefab) : [];
    const topCard = cards.at(-1);
    if (topCard) {
      topCard.active = true;
      topCard.scale = 0.3;
      tween(topCard)
        .to(0.3, { scale: 1.07 }, { easing: 'sineOut' })
        .to(4 * FRAME_SECONDS, { scale: 1 })
        .start();
    }
    // Equals the top card's animation: 0.3 seconds are 9 frames, plus 4 frames for shrinking. The
    // fan starts when that card has reached its normal size.
    await delayPromise(13 * FRAME_SECONDS);
    for (const [i, pose] of createFan(cards.length).entries()) fanOut(cards[i], pose);
    await delayPromise(0.3);
    appear(this.getNodeWithName('group_name'), POP_STEPS);
    await delayPromise(4 * FRAME_SECONDS);
    // Letters start 2 frames apart, the third one after 4 frames. The next delay is 7 frames
    // regardless of their number, so from the fifth letter on (8 frames) they start after the
    // reward.
    for (const [k, letter] of this.letters.entries()) appear(letter, BOUNCE_STEPS, 2 * k * FRAME_SECONDS);
    await delayPromise(7 * FRAME_SECONDS);
    // Same bounce, but with a lower first peak: 1.07, 0.97, 1.
    appear(this.getNodeWithName('reward_container'), [[5 * FRAME_SECONDS, 1.07], ...BOUNCE_STEPS.slice(1)]);
    await delayPromise(0.3);
    appear(this.getNodeWithName('reward_btn'), POP_STEPS);
  }

  private animateLight(): void {
    const light = this.getNodeWithName('light');
    if (!light) return;
    light.scale = 0.3;
    tween(light).by(10, { angle: 360 }).repeatForever().start();
    // Only prepared here. It starts when the light has reached scale 1, because two tweens would
    // otherwise change the scale at the same time.
    const pulse = tween(light)
      .to(2, { scale: 1.2 }, { easing: 'sineOut' })
      .to(2, { scale: 1 }, { easing: 'sineIn' })
      .repeatForever();
    tween(light)
      .to(0.3, { scale: 1.2 })
      .to(4 * FRAME_SECONDS, { scale: 1 })
      .call(() => pulse.start())
      .start();
  }

  /**
   * Returns the nodes in the order of `cardDatas`; the caller matches them with the poses of the
   * fan by index. All are hidden at first.
   */
  private createCards({ cardDatas }: CardGroupData, prefab: Prefab): readonly Node[] {
    return cardDatas.map((card) => {
      const view = new SingleCardView(this);
      view.bindNode(instantiate(prefab));
      this.getNodeWithName('card_container')?.addChild(view.boundNode);
      view.setData(card);
      view.doNotShowTags();
      // Not awaited, so the animation doesn't wait for the icons.
      void view.updateCardIconBySelf();
      view.hide();
      return view.boundNode;
    });
  }

  private showRewards(rewards: readonly RewardItem[]): void {
    for (const reward of rewards) {
      this.addRewardPart(new CollectRewardLight(this), 'reward_light');
      this.addRewardPart(new CollectRewardIcon(this), 'reward_icon').setData(reward);
      this.addRewardPart(new CollectRewardCount(this), 'reward_count').setData(reward);
    }
  }

  /**
   * Puts a new part into the container named after its prefab, for example `reward_icon` into
   * `reward_icon_container`. Throws if the prefab is missing.
   */
  private addRewardPart<V extends CollectRewardLight>(
    view: V,
    name: 'reward_light' | 'reward_icon' | 'reward_count',
  ): V {
    const prefab = this.getPrefabWithName(name);
    if (!prefab) throw new Error(`${this.viewClassName} needs a prefab "${name}", but has none.`);
    view.bindNode(instantiate(prefab));
    this.getNodeWithName(`${name}_container`)?.addChild(view.boundNode);
    return view;
  }

  /**
   * Claims the group's reward and closes the window. If the claim fails, the player can claim the reward in the album.
   */
  private async claim(): Promise<void> {
    const { group } = this;
    if (!group || this.isClaiming) return;
    this.isClaiming = true;
    const { id, rewardPropId } = group;
    trackEvent('cardgroup_reward', { cardgroup_id: id, cardgroup_reward: rewardPropId });
    // Only the group's own id as the result counts as success.
    const isPaid = (await CardController.requestCardGroupGatherReward(id, group.isMainGroup())) === id;
    this.isClaiming = false;
    if (isPaid) {
      playSound(AudioPath.WILD_CARD_CLAIM);
      FunctionsUtils.showFullScreenRewardViewWithPbData(FunctionsUtils.convertConfigPropsToPbDatas(rewardPropId));
      CardController.instance?.refreshRedDot();
    }
    this.viewController?.hideView();
    this.eventManager?.dispatchEvent(EventName.CARD_VIEW_UPDATE, { groupId: id });
  }
}

function appear(node: Node | undefined, steps: Steps, delay = 0): void {
  // The window can close during the delays of `playAnimation`, so the node may be gone by now.
  if (!node?.isValid) return;
  const growing = tween(node).delay(delay);
  for (const [seconds, scale] of steps) growing.to(seconds, { scale });
  growing.start();
  tween(opacityOf(node))
    .delay(delay)
    .to(steps[0]?.[0] ?? 0, { opacity: 255 })
    .start();
}

function fanOut(card: Node | undefined, { from, to, delay }: Pose): void {
  if (!card?.isValid) return;
  // The start pose applies at once, but a hidden card becomes visible only after its delay.
  Object.assign(card, from);
  tween(card)
    .delay(delay)
    .set({ active: true })
    .to(7 * FRAME_SECONDS, to, { easing: 'backOut' })
    .start();
}
