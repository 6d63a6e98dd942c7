/*
 * Shows one gift box as closed or opened, and opens it after a rewarded video. The page's
 * controller owns the state, and refresh() draws what the save holds for this index. A tap runs
 * watchVideo(), whose callback lets the controller draw and grant a reward; open() only animates
 * the result. Closing the window during the video therefore loses no reward.
 */
import { PlayerPayTagManager } from '#common/pay/PlayerPayTagManager';
import { showRewards } from '#common/rewards/showRewards';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { ChildView } from '#framework/views/ChildView';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import { PlatformManager } from '#platform/PlatformManager';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import type { RewardItem } from '#schema/pb';
import type { AdGiftBoxView } from './AdGiftBoxView';
import { showGiftReward, turnGlow } from './giftReward';

const REWARD_SCALE = 0.7;
const REWARD_Y = 30;

/** One of the six gift boxes. It shows its reward after the player has opened it. */
export class AdGiftBoxItem extends ChildView {
  /**
   * Created when the box is first shown open, then reused and merely hidden while the box is
   * closed.
   */
  private reward: Node | undefined;

  constructor(
    private readonly page: AdGiftBoxView,
    node: Node,
    private readonly index: number,
  ) {
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    this.addClickEventListenerByName('get_btn', () => this.watchVideo());
    this.addEventListener(EventName.UPDATE_BUTTONS, () => this.showButton());
  }

  refresh(): void {
    const { userAdGiftBoxData: data } = this.page.rules;
    // Rebuilds the list from the rewards that are left. With four left, index 5 still has no entry
    // and falls back to a closed box below.
    if (!data.boxs[this.index]) this.page.rules.refreshBoxs();
    const { id = '', state = false } = data.boxs[this.index] ?? {};
    const reward = state ? this.page.rules.getRewardByModelId(id) : undefined;
    this.setNodeActive('icon_box', !state);
    this.setNodeActive('btn', !state);
    this.spine?.setAnimation(state ? 'Idle' : 'Close', true);
    this.showReward(reward);
    this.showButton();
  }

  private get spine(): Skeleton | undefined {
    return this.getComponentWithName('spine', Skeleton);
  }

  private showReward(reward: RewardItem | undefined): void {
    // If the prefab or its place is missing, the field stays undefined and the next refresh tries
    // again.
    if (reward) this.reward ??= this.makeReward();
    if (!this.reward) return;
    this.reward.active = reward !== undefined;
    // Restores the size, because open() sets the scale to 0 and may not reach its last tween.
    this.reward.scale = REWARD_SCALE;
    if (reward) showGiftReward(this.reward, reward);
  }

  private makeReward(): Node | undefined {
    const template = this.page.getPrefabWithName('reward');
    const place = this.getNodeWithName('icon_open');
    if (!template || !place) return undefined;
    const node = instantiate(template);
    node.y = REWARD_Y;
    place.addChild(node);
    // Started once per node: the turning never ends, so starting it on each refresh would add
    // another tween.
    turnGlow(node);
    return node;
  }

  private showButton(): void {
    const isDouyin = PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.BYTEDANCE;
    const isFree = Entry.getController('StoreHotSaleController')?.canSkipAd() ?? false;
    // The free picture wins over the one for Douyin.
    const frame = this.page.getSpriteFrameWithName(isFree ? 'button02' : isDouyin ? 'button03' : 'button01');
    const picture = this.getComponentWithName('button_img', Sprite);
    if (picture && frame) picture.spriteFrame = frame;
  }

  private watchVideo(): void {
    const { rules } = this.page;
    if (rules.userAdGiftBoxData.boxs[this.index]?.state) return;
    // With no reward left to draw, a video could give nothing. This tap only starts a new set, and
    // the player has to tap again.
    if (!rules.userAdGiftBoxData.randomRewards.length) {
      rules.refresh(true);
      this.page.refresh();
      return;
    }
    trackEvent('watch_ad_tap', { user_type: Entry.getManager(PlayerPayTagManager)?.getPayType() ?? 0 });
    getVideoManager()?.showRewardAd(RewardAdSpot.AdGiftBox, (watched) => {
      const reward = watched ? rules.openBox(this.index) : undefined;
      if (reward) void this.open(reward);
    });
  }

  /** Animates the box and shows the reward, which was already granted. */
  private async open(reward: RewardItem): Promise<void> {
    if (!this.isValid()) {
      await showRewards([reward]);
      return;
    }
    this.refresh();
    // Hides the reward until the last tween. This must follow refresh(), which creates the node
    // and sets its scale to 0.7.
    if (this.reward) this.reward.scale = 0;
    this.page.blocksTouches = true;
    await this.spine?.play('Gifts1');
    await showRewards([reward]);
    // Touches return before 'Gifts2', so another box can be tapped while this one finishes.
    this.page.blocksTouches = false;
    await this.spine?.play('Gifts2');
    this.spine?.setAnimation('Idle', true);
    if (this.reward?.isValid) tween(this.reward).to(0.3, { scale: REWARD_SCALE }, { easing: 'backOut' }).start();
  }
}
