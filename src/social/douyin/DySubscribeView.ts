/*
 * Each tap on the button asks for one remaining kind of reminder, and closes the window when none
 * remains. The controller sends the request and answers with events, on which the window refreshes
 * its texts.
 */
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { showContents } from '#shell/rewards/showContents';
import type { DySubscribeViewController } from './DySubscribeViewController';

/** Window that asks the player to allow reminders on Douyin, one kind after another. */
@registerClass('DySubscribeView')
export class DySubscribeView extends BaseView<'remote/_dy_pop_view/dy_subscribe_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('subscribe_all', () => {
      // Takes just the first kind. Once it is accepted or permanently refused it leaves the list,
      // so the next tap gets the following one.
      const [next] = this.reminders.getRemainKeys();
      if (next) this.reminders.requestWxSubscribe([next]);
      else this.reminders.hideView();
    });
    this.addEventListener(EventName.SUBSCRIBE_COMPLETE, () => this.refresh());
    this.addEventListener(EventName.REJECT_SUBSCRIBE, () =>
      TipsManager.instance?.show('UI_DY_subscribe_notice_settings'),
    );
  }

  override onOpen(): void {
    showContents(this, this.reminders.getRewardInfo());
    this.refresh();
  }

  private get reminders(): DySubscribeViewController {
    return this.viewController as DySubscribeViewController;
  }

  private refresh(): void {
    const { reminders } = this;
    // Permanently refused kinds also count as handled. With two kinds, one refusal leaves 1 of 2,
    // so 'text_1' is shown.
    const isUntouched = reminders.getRemainKeys().length === reminders.subscribeTypesAry.length;
    this.setNodeActive('text_0', isUntouched);
    this.setNodeActive('text_1', !isUntouched);
    this.setNodeActive('rewardNode', !reminders.haveReward);
  }
}
