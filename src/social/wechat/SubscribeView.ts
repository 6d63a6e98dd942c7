/*
 * Draws a button and a mark for each kind of reminder and passes taps on to the controller.
 * `onInit()` connects the buttons and draws the first state. The controller calls `refresh()`
 * again after the player's answers, after reading the WeChat settings and after paying the reward.
 * The window stores no state itself, so each refresh reads the controller. A refresh also tries to
 * claim the reward, so it does more than draw.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { ReminderKind } from '../reminders/kinds';
import type { SubscribeViewController } from './SubscribeViewController';

/**
 * Names of two nodes for each kind of reminder: the button, and the sprite that shows whether the player has agreed.
 */
const NODES = {
  powerRemind: ['btn_power', 'label_power'],
  giftRemind: ['btn_gift', 'label_gift'],
  boxRemind: ['btn_box', 'label_box'],
  activityOpenNotice: ['btn_activity_open', 'label_activity_open'],
  activityCloseNotice: ['btn_activity_over', 'label_activity_over'],
  versionNotice: ['btn_version', 'label_version'],
} as const satisfies Record<ReminderKind, readonly [string, string]>;

/** Shows all kinds of reminders on WeChat. The player gets a reward for agreeing to all of them. */
@registerClass('SubscribeView')
export class SubscribeView extends BaseView<'remote/-views/subscribe/prefab/subscribe_view'> {
  override onInit(): void {
    const { reminders } = this;
    for (const kind of reminders.subscribeTypesAry) {
      this.addClickEventListenerByName(NODES[kind][0], () => this.requestReminders(kind, [kind]));
    }
    // The remaining kinds are read at the tap, so kinds agreed to since the window was built are
    // not requested again.
    this.addClickEventListenerByName('subscribe_all', () =>
      this.requestReminders('subscribeAll', reminders.getRemainKeys()),
    );
    this.addEventListener(EventName.REJECT_SUBSCRIBE, () => TipsManager.instance?.show('UI_notice_settings'));
    this.refresh();
  }

  override onOpen(): void {
    const [reward] = this.reminders.getRewardInfo();
    this.setText('rewardLabel', reward ? String(reward.amount) : '');
    RewardManager.showReward(this.getComponentWithName('rewardIcon', Sprite), reward);
  }

  refresh(): void {
    const { reminders } = this;
    for (const kind of reminders.subscribeTypesAry) {
      const [button, mark] = NODES[kind];
      const isSubscribed = reminders.checkIsSubscribed(kind);
      this.setNodeActive(button, !isSubscribed);
      const sprite = this.getComponentWithName(mark, Sprite);
      if (sprite) sprite.spriteFrame = this.getSpriteFrameWithName(isSubscribed ? 'done_01' : 'subscribe');
    }
    const isMore = reminders.getRemainKeys().length > 0;
    this.setNodeActive('subscribe_all', isMore);
    // A claimed reward stays hidden even if the player later turns a kind off and `isMore` becomes
    // true again.
    this.setNodeActive('rewardSprite', isMore && !reminders.haveReward);
    this.setNodeActive('all_taken', !isMore);
    // Paying the reward can call `refresh()` again through `onPaid()`. That nested call ends here,
    // because `claimReward()` marks the reward as claimed before it pays.
    reminders.claimReward();
  }

  private get reminders(): SubscribeViewController {
    return this.viewController as SubscribeViewController;
  }

  private requestReminders(item: string, kinds: readonly ReminderKind[]): void {
    trackEvent('SubscribeBtnClick', { subscribe_item: item });
    this.reminders.requestWxSubscribe(kinds);
  }
}
