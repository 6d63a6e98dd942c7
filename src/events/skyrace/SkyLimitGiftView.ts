/*
 * Fills the window that sells the pack and leads to the next wish. Listeners and the countdown are
 * set up once in `onInit`, while `onOpen` renders the pack's rewards, prices and wish progress.
 * Both buttons hand over to the view controller, which closes the window after a payment or a
 * started wish.
 */
import { countDown } from '#activity/kit/widgets/countDown';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { RewardManager } from '#shell/rewards/RewardManager';
import { closeWithEvent } from './closeWithEvent';
import type {} from './SkyController';
import type { SkyLimitGiftViewController } from './SkyLimitGiftViewController';
import type {} from './SkyTaskController';
import { showProgress } from './showTask';

@registerClass('SkyLimitGiftView')
export class SkyLimitGiftView extends BaseView<'remote/-activity/-sky/limitgift/prefab/sky_limit_gift_view'> {
  override onInit(): void {
    closeWithEvent(this);
    const { activityName = '', offlineTime = 0 } = Entry.getController('SkyController')?.activity ?? {};
    countDown(this, { activityName, endOpenTime: offlineTime });
    this.addClickEventListenerByName('buy_btn', () => void this.page.pay());
    this.addClickEventListenerByName('wish_btn', () => void this.page.gotoWish());
    // Meteor pieces count towards the wish, so its progress is rendered again while the window
    // stays open.
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.renderWishProgress());
  }

  override onOpen(): void {
    const { gift } = this.page;
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(gift?.props ?? '');
    // The layout has three slots. With two rewards, `gift_2` is hidden; a fourth reward would not
    // be displayed here.
    for (const i of [0, 1, 2] as const) {
      this.setNodeActive(`gift_${i}`, rewards[i] !== undefined);
      RewardManager.showReward(this.getComponentWithName(`icon_${i}`, Sprite), rewards[i]);
      this.setText(`count_${i}`, `x${rewards[i]?.amount ?? 0}`);
    }
    this.setText('old_price', `￥${gift?.Oriprice ?? 0}`);
    this.setText('price', `￥${gift?.price ?? 0}`);
    this.renderWishProgress();
  }

  /** Shows how many meteor pieces the player has for the next wish. */
  private renderWishProgress(): void {
    const { wishTask } = Entry.getController('SkyTaskController') ?? {};
    // The result of `showProgress` decides whether the wish button is visible, so the bar and the
    // button are updated together.
    this.setNodeActive('wish_btn', showProgress(this, 'wish_bar', 'progress_text', wishTask));
  }

  private get page(): SkyLimitGiftViewController {
    return this.viewController as SkyLimitGiftViewController;
  }
}
