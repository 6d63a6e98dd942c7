/*
 * Shows the result of a wish: title and glow depend on success, and the card appears below them
 * once its prefab has loaded. The card view is created on the first opening and reused for later
 * ones. Closing releases only its picture.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { CardHelper } from '../CardHelper';
import type { CardData } from '../records/CardData';
import { SingleCardView } from '../singlecard/SingleCardView';
import type { WishResult } from './CardDivinationRewardViewController';

const GOLDEN = 0xffe211;
const WHITE = 0xffffff;

@registerClass('CardDivinationRewardView')
export class CardDivinationRewardView extends BaseView<'remote/-card/divination/main/prefab/card_divination_reward_view'> {
  private card: SingleCardView | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('btn', () => this.viewController?.hideView());
  }

  override onOpen({ card, success }: WishResult): void {
    const title = this.getComponentWithName('title', Sprite);
    if (title) title.spriteFrame = this.getSpriteFrameWithName(success ? 'receive02' : 'receive01');
    const glow = this.getComponentWithName('glow', Skeleton);
    if (glow) {
      // A gold card glows golden even if it is not the one wished for; the faster and larger glow
      // is kept for success.
      glow.color = success || card?.isGoldCard() ? GOLDEN : WHITE;
      glow.timeScale = success ? 1.2 : 1;
      glow.node.scale = success ? 2.2 : 2;
    }
    // Loading below is asynchronous, so without this the card of the previous wish could be seen
    // in the meantime.
    this.card?.hide();
    void this.showCard(card);
  }

  override onClose(): void {
    this.card?.clear();
  }

  private async showCard(card: CardData | undefined): Promise<void> {
    const template = await CardHelper.loadSingleCardPrefab();
    const container = this.getNodeWithName('card');
    // The window may have been destroyed while the prefab was loading.
    if (!template || !container || !this.isValid()) return;
    // Checked after the wait, so that two overlapping calls still create only one view.
    if (!this.card) {
      this.card = new SingleCardView(this);
      this.card.bindNode(instantiate(template));
      container.addChild(this.card.boundNode);
    }
    // An undefined card hides the view again, and the window shows just title and glow.
    this.card.setData(card);
    await this.card.updateCardIconBySelf();
  }
}
