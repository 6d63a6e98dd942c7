import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { SDKManager } from '#platform/SDKManager';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { SkyWishViewController } from './SkyWishViewController';

const STARS = [0, 1, 2] as const;

/** Three shooting stars: the player opens one, and sees what lies in the others. */
@registerClass('SkyWishView')
export class SkyWishView extends BaseView<'remote/-activity/-sky/wish/prefab/sky_wish_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-activity/-sky/wish/prefab';
  }

  override onInit(): void {
    for (const i of STARS) this.addClickEventListenerByName(`star_${i}`, () => void this.choose(i));
    this.addClickEventListenerByName('cancel_btn', () => this.page.take());
    this.addClickEventListenerByName('buy_btn', () => void this.page.pay());
  }

  override onOpen(): void {
    const { wish } = this;
    this.setText('price', `全都要 ￥${this.page.price}`);
    for (const i of STARS) {
      const reward = wish?.stars[i];
      this.setNodeActive(`star_${i}`, reward !== undefined);
      RewardManager.showReward(this.getComponentWithName(`icon_${i}`, Sprite), reward);
      this.setText(`count_${i}`, `x${reward?.amount ?? 0}`);
    }
    this.draw();
  }

  private get page(): SkyWishViewController {
    return this.viewController as SkyWishViewController;
  }

  private get wish() {
    return Entry.getController('SkyController')?.wish;
  }

  private async choose(i: (typeof STARS)[number]): Promise<void> {
    if (!this.wish?.choose(i)) return;
    trackEvent('skynote_select_wish', { wish_type: String(this.wish.kept[0]?.type ?? '') });
    playSound(AudioPath.CHESS_JUMPING);
    this.draw();
    await blockInput(async () => {
      const opened = this.getNodeWithName(`open_${i}`);
      if (opened) await tween(opened).set({ scale: 0 }).to(0.45, { scale: 1 }, { easing: 'backOut' }).finished();
    });
  }

  private draw(): void {
    const { stars = [], left = [], kept = [] } = this.wish ?? {};
    // Without a star there is nothing to choose: the window must let go of the player.
    const isChosen = kept.length > 0 || !stars.length;
    const isForSale = SDKManager.Pay.hasPay && left.length > 0 && kept.length === 1;
    for (const i of STARS) {
      const star = stars[i];
      this.setNodeActive(`closed_${i}`, !isChosen);
      this.setNodeActive(`open_${i}`, isChosen);
      this.setNodeActive(`tag_${i}`, isChosen && star !== undefined && !this.isIn(left, i));
    }
    this.setNodeActive('prompt', !isChosen);
    this.setNodeActive('pay_prompt', isChosen && isForSale);
    this.setNodeActive('btn_container', isChosen);
    this.setNodeActive('buy_btn', isForSale);
  }

  /** Each reading makes the things anew. */
  private isIn(left: readonly { readonly type: number; readonly itemId: string }[], i: number): boolean {
    const star = this.wish?.stars[i];
    return left.some(({ type, itemId }) => type === star?.type && itemId === star.itemId);
  }
}
