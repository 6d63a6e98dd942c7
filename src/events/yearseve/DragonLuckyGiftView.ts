/*
 * Fills the window from the pack's config when it opens, and passes the signs picked in a chooser
 * to the purchase. The chooser is requested on the first click on `reward_btn` and then reused, so
 * its selection is still there when `buy_btn` reads it. The clock or a `GIFT_PACK_UP` event closes
 * the window.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import { Clock } from '#framework/widgets/Clock';
import { RewardManager } from '#shell/rewards/RewardManager';
import { type SignChooser, signChooserFor } from '#store/eventPacks/signChooser';
import type { DragonLuckyGiftViewController } from './DragonLuckyGiftViewController';

/** Window that sells the dragon pack. */
@registerClass('DragonLuckyGiftView')
export class DragonLuckyGiftView extends BaseView<'remote/-activity/-yearseve/dragon_lucky_bag/prefab/dragon_lucky_gift_view'> {
  private readonly clock = new Clock(this);
  private loadingChooser: Promise<SignChooser | undefined> | undefined;
  private signChooser: SignChooser | undefined;

  override onInit(): void {
    const clock = this.getNodeWithName('clock');
    if (clock) this.clock.bindNode(clock);
    this.clock.setTimeOutByWhatTime(Entry.getController('YearsEveController')?.activity?.endOpenTime ?? 0);
    // Closes the window when play ends. If it is opened after that, it stays open, and the player can still buy the
    // pack.
    this.clock.timeOverCall = () => this.viewController?.hideView();
    this.addClickEventListenerByName('reward_btn', () => void this.choose());
    // The selection is read at the moment of the click. Without a chooser the list is empty, and
    // the controller then uses a random sign.
    this.addClickEventListenerByName(
      'buy_btn',
      () => void this.packController?.buy(this.signChooser?.selectZodiacIds ?? []),
    );
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.viewController?.hideView());
  }

  override onOpen(): void {
    const { giftModel, contents = [] } = this.packController ?? {};
    this.setText('num', `￥${giftModel?.price ?? ''}`);
    // Starts at 1 because `contents[0]` is the sign that the player chooses. A missing reward is
    // shown as `x0`.
    for (const i of [1, 2] as const) {
      RewardManager.showReward(this.getComponentWithName(`reward${i}`, Sprite), contents[i]);
      this.setText(`num${i}`, `x${contents[i]?.amount ?? 0}`);
    }
  }

  private get packController(): DragonLuckyGiftViewController | undefined {
    return Entry.getController('DragonLuckyGiftViewController');
  }

  private async choose(): Promise<void> {
    const at = this.getNodeWithName('free_box')?.worldPosition;
    const { id = '' } = this.packController?.giftModel ?? {};
    if (!at) return;
    const icon = this.getComponentWithName('reward', Sprite);
    // Keeps the promise, not just its result, so a second click during loading waits for the same
    // chooser instead of creating another one.
    this.loadingChooser ??= signChooserFor({ page: this, giftId: id, maxSigns: 1, icon, at });
    this.signChooser = await this.loadingChooser;
    // Forgets a load that gave no chooser, so that the next click tries again.
    if (!this.signChooser) this.loadingChooser = undefined;
    this.signChooser?.setActivite(true);
  }
}
