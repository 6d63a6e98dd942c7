/*
 * Enlarges a card from its place in the album and moves it back there on closing. An owned card
 * slides to the centre of the layout and then may offer the button for giving; a card that isn't
 * owned starts with its back up and is flipped. A tap on the button gets a gift id, either a kept
 * one or one from `GiftSender`, and then shares the link. `isBusy` blocks taps on the button and
 * the mask while a gift is requested or the window moves back.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { dimOpacity } from '#framework/constants/style';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { RecentChange } from '#framework/views/RecentChange';
import { TipsManager } from '#framework/views/TipsManager';
import { paintButton } from '#framework/widgets/paintButton';
import { QXButton } from '#framework/widgets/QXButton';
import type { GiftSender } from '#social/launch/GiftSender';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import { BaseCardView, type CardOpening } from '../singlecard/BaseCardView';
import type { CardGiveController } from './CardGiveController';
import type { GiveCardViewController } from './GiveCardViewController';
import { GiveSingleCardView } from './GiveSingleCardView';
import { flip, frames, growTo, replaceTween } from './motion';

/**
 * Shared by the movement and the scaling, so that both end at the same time.
 */
const MOVE_SECONDS = frames(10);
/**
 * `upButton` brings back the label and the button of an owned card. `flipToFront` brings back
 * `unlock_bg`, and `showBack` turns on `card_back`.
 */
const HIDDEN_WHILE_MOVING = ['tips_label', 'give_btn', 'unlock_bg', 'card_back'] as const;

/** Shows a card of the album enlarged. Here the player can give a spare copy to a friend. */
@registerClass('GiveCardView')
export class GiveCardView extends BaseCardView {
  private layoutPosition: Point = ZERO;
  private cardScale = 1;
  /**
   * Covers the request for a gift and the closing movement, but not the sharing.
   */
  private isBusy = false;
  private readonly lastGift = new RecentChange();

  override viewPrefabDirectory(): string {
    return 'remote/-card/give';
  }

  override addEventListeners(): void {
    // Position and scale must be read before `onOpen` overwrites them with the values for the
    // start of the movement.
    this.layoutPosition = this.getNodeWithName('layout')?.position ?? ZERO;
    this.cardScale = this.getNodeWithName('single_card_view')?.scale ?? 1;
    this.addClickEventListenerByName('give_btn', () => void this.giveToFriend());
    // Otherwise, a double tap could give away two cards.
    const giveButton = this.getComponentWithName('give_btn', QXButton);
    if (giveButton) giveButton.acceptsTap = () => this.lastGift.isSeen;
    this.addClickEventListenerByName('mask', () => this.moveBackAndClose());
  }

  override onOpen(opening?: CardOpening): void {
    super.onOpen(opening);
    // `moveBackAndClose` leaves this true. Without the reset, neither the button nor the mask
    // would react when the view is opened again.
    this.isBusy = false;
    for (const name of HIDDEN_WHILE_MOVING) this.setNodeActive(name, false);
    this.maskOpacity = 0;
    const { layout, card } = this;
    if (layout) layout.position = this.albumPosition;
    if (card) card.scale = 1;
    if (!this.isOwned) this.showBack();
  }

  override onOpenAnimationComplete(): void {
    const { layout, card } = this;
    const mask = this.getComponentWithName('mask', Opacity);
    if (mask) replaceTween(mask).to(0.2, { opacity: dimOpacity.popup }).start();
    if (layout) {
      const { x, y } = this.layoutPosition;
      const movement = replaceTween(layout).to(MOVE_SECONDS, { x, y }, { easing: 'sineOut' });
      // The button appears only when the card has arrived. A card that isn't owned never gets this
      // step.
      if (this.isOwned) movement.call(() => this.showGiveButton());
      movement.start();
    }
    if (!card) return;
    if (this.isOwned) replaceTween(card).to(MOVE_SECONDS, { scale: this.cardScale }, { easing: 'sineOut' }).start();
    else this.flipToFront(card);
  }

  /**
   * Shows `give_btn` only for a card that can be given to a friend, or whose gift was not shared yet. The button is grey if
   * the player has reached the daily limit.
   */
  upButton(): void {
    // If `canGive` is false but a gift may still be unshared, the label is hidden and the button
    // is visible. It is then green even without `hasGiveNum`, because sharing an existing gift
    // uses up nothing of the limit.
    const { cardData, isOwned } = this;
    if (!cardData) return;
    const hasSpareCopy = isOwned && CardController.instance?.canGive(cardData) === true;
    const hasUnsharedGift = isOwned && this.sender?.mayHaveUnshared(cardData.id) === true;
    // The text of this label says that the player has spare copies.
    this.setNodeActive('tips_label', hasSpareCopy);
    this.setNodeActive('give_btn', hasSpareCopy || hasUnsharedGift);
    paintButton(this.getNodeWithName('give_btn'), hasUnsharedGift || cardData.hasGiveNum ? 'green' : 'grey');
  }

  protected override createCard(): GiveSingleCardView {
    return new GiveSingleCardView(this);
  }

  /**
   * With a kept id, the `await` on the right of `??` is skipped and `shareJigsaw` is called within
   * the same tap. Otherwise the gift is requested first, and nothing is shared if that gives no
   * id.
   */
  private async giveToFriend(): Promise<void> {
    const { cardData } = this;
    if (!cardData || this.isBusy) return;
    // Without a request, Douyin opens its window for sharing at this tap.
    const recordId = this.sender?.keptId(cardData.id) ?? (await this.requestGift(cardData));
    if (!recordId) return;
    // Recorded before the sharing starts, because `acceptsTap` of the button depends on it.
    this.lastGift.record();
    await this.gifts?.shareJigsaw(recordId, cardData);
    this.refresh();
  }

  private async requestGift(card: CardData): Promise<string | undefined> {
    this.isBusy = true;
    try {
      // `createGift` is only a callback here. `findOrCreate` can return the id of a gift that
      // exists already instead of creating one.
      return await this.sender?.findOrCreate(card.id, () => this.createGift(card));
    } finally {
      // Runs after a failure too. Otherwise the player could neither try again nor close the
      // window with the mask.
      this.isBusy = false;
      this.refresh();
    }
  }

  /**
   * The checks go from cheap to costly: first the daily limit, then the full list, which needs the
   * server and perhaps the player's permission. Only then does `giveCards` take a copy from the
   * album. Each early return gives undefined, so nothing is shared.
   */
  private async createGift(card: CardData): Promise<string | undefined> {
    if (!card.hasGiveNum) {
      TipsManager.instance?.show('card_send_out');
      return undefined;
    }
    if (!(await Entry.getController('ChangeListViewController')?.getListFullTips())) return undefined;
    // A missing or non-numeric id becomes 0.
    const event = Number.parseInt(String(this.parameter?.activityId ?? ''), 10) || 0;
    const gift = await this.gifts?.giveCards(card.id, event);
    return gift?.success ? gift.recordId : undefined;
  }

  private refresh(): void {
    // The callers come here after waiting, when the window may be closed already.
    if (!this.isActive() || !this.parameter) return;
    this.upLoad();
    this.upButton();
  }

  private showGiveButton(): void {
    this.upButton();
    const button = this.getNodeWithName('give_btn');
    if (!button?.active) return;
    replaceTween(button)
      .set({ scale: 1 })
      .to(frames(4), { scale: 1.07 }, { easing: 'sineOut' })
      .to(frames(4), { scale: 1 }, { easing: 'sineInOut' })
      .start();
  }

  /**
   * With a `matchType` of 1 and a `cardType` of 2, the frame is `card_back_1_2`. If the card data
   * or the sprite is missing, the front simply stays visible.
   */
  private showBack(): void {
    const { cardData, card } = this;
    const back = this.getComponentWithName('card_back', Sprite);
    if (!cardData || !back) return;
    const frame = `card_back_${cardData.matchType}_${cardData.cardType}`;
    back.spriteFrame = this.getAssetWithName('card_back', SpriteAtlas)?.getSpriteFrame(frame);
    back.node.active = true;
    if (card) card.active = false;
  }

  private flipToFront(card: Node): void {
    playSound(AudioPath.CARD_COVER_FLIP);
    // Front and back are exchanged in the callback of `flip`, so the back stays visible until
    // then.
    flip(this.getNodeWithName('cards'), () => {
      this.setNodeActive('card_back', false);
      this.setNodeActive('unlock_bg', true);
      card.active = true;
    });
    growTo(card, this.cardScale);
  }

  /**
   * Ignored while a gift is requested, so the window can't close under a running request. The view
   * is hidden only at the end of the movement.
   */
  private moveBackAndClose(): void {
    const { layout, card } = this;
    if (this.isBusy || !layout) return;
    this.isBusy = true;
    this.maskOpacity = 0;
    for (const name of ['tips_label', 'give_btn', 'unlock_bg']) this.setNodeActive(name, false);
    if (card) replaceTween(card).to(MOVE_SECONDS, { scale: 1 }).start();
    const { x, y } = this.albumPosition;
    replaceTween(layout)
      .to(MOVE_SECONDS, { x, y }, { easing: 'sineOut' })
      .call(() => this.viewController?.hideView())
      .start();
  }

  private get controller(): GiveCardViewController {
    return this.viewController as GiveCardViewController;
  }

  private get gifts(): CardGiveController | undefined {
    return Entry.getController('CardGiveController');
  }

  private get sender(): GiftSender | undefined {
    return this.gifts?.sender;
  }

  private get isOwned(): boolean {
    return this.controller.isCardUnlock;
  }

  /**
   * Position of `layout` at the start and the end of the movement. There, the enlarged card covers the same card in the
   * album.
   */
  private get albumPosition(): Point {
    const { x, y } = this.boundNode.toLocal(this.controller.animationPosition);
    // `cards` has its own offset inside `layout`, which is subtracted here. If the album card is
    // at y 300 and `cards` at y 50, `layout` goes to 250, and the card is at 300 again.
    return { x, y: y - (this.getNodeWithName('cards')?.y ?? 0) };
  }

  private get layout(): Node | undefined {
    return this.getNodeWithName('layout');
  }

  private get card(): Node | undefined {
    return this.getNodeWithName('single_card_view');
  }

  /**
   * Changes the opacity at once, without a fade.
   */
  private set maskOpacity(opacity: number) {
    const mask = this.getComponentWithName('mask', Opacity);
    if (mask) replaceTween(mask).set({ opacity }).start();
  }
}
