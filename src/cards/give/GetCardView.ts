/*
 * Presents a received card with a sound and a staggered animation: the card and its light first,
 * then the letters of the title, the "new" tag, the note and at last the button. The animations
 * run independently, and their order comes only from the delays, which must be adjusted together.
 * When the window closes, the card's group is checked for completion.
 */
import { Opacity } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { CardController } from '../CardController';
import { BaseCardView } from '../singlecard/BaseCardView';
import { flip, frames, growTo, replaceTween } from './motion';

/** Shows a card that the player has received from a friend. */
@registerClass('GetCardView')
export class GetCardView extends BaseCardView {
  private cardScale = 1;

  override viewPrefabDirectory(): string {
    return 'remote/-card/give';
  }

  override addEventListeners(): void {
    // Read here because `animateCard` overwrites the scale at each opening. If it were read
    // afterwards, the card would get smaller every time.
    this.cardScale = this.findNode('single_card_view')?.scale ?? 1;
    this.singleCardView?.doNotShowTags();
    this.addClickEventListenerByName('get_btn', () => this.viewController?.hideView());
  }

  override onOpen(parameter?: Parameters<BaseCardView['onOpen']>[0]): void {
    super.onOpen(parameter);
    playSound(AudioPath.WILD_CARD_SHOW);
    this.animateCard();
    for (const [i, letter] of (this.findNode('goods_tittle')?.children ?? []).entries()) this.animateLetter(letter, i);
    this.animateNewTag();
    this.animateNote();
    this.animateButton();
  }

  /**
   * Takes the id before the base class closes, so the check does not depend on what
   * `super.onClose` does with the parameter. Without an id, there is no check.
   */
  override onClose(): void {
    const cardId = this.parameter?.cardId;
    super.onClose();
    if (cardId) CardController.instance?.checkGroupCardAllGet(cardId);
  }

  private animateCard(): void {
    const [card, light] = [this.findNode('single_card_view'), this.findNode('light')];
    // With a `cardScale` of 1.5, the card starts at 0.45 and grows to 1.5.
    if (card) card.scale = 0.3 * this.cardScale;
    if (light) light.scale = 0.5;
    flip(this.findNode('cards'));
    growTo(card, this.cardScale);
    growTo(light, 1);
  }

  private animateLetter(letter: Node, index: number): void {
    // Each letter starts two frames after the one before it: the first after 8 frames, the fourth
    // after 14.
    const start = frames(8 + 2 * index);
    replaceTween(letter)
      .set({ scale: 0.5 })
      .delay(start)
      .to(frames(5), { scale: 1.07 })
      .to(frames(4), { scale: 0.97 })
      .to(frames(4), { scale: 1 })
      .start();
    const opacity = letter.getComponent(Opacity);
    // The opacity belongs to a component and needs its own tween. It uses the same delay, so the
    // letter fades in while it grows.
    if (opacity) replaceTween(opacity).set({ opacity: 0 }).delay(start).to(frames(5), { opacity: 255 }).start();
  }

  private animateNewTag(): void {
    const mark = this.findNode('new_tag');
    if (!mark) return;
    replaceTween(mark)
      .set({ scale: 0, angle: 0 })
      .delay(frames(10))
      .to(0.2, { scale: 1.03, angle: 10 })
      .to(frames(5), { scale: 1, angle: -8 })
      .to(frames(5), { angle: 6 })
      .to(frames(5), { angle: 0 })
      .start();
  }

  private animateNote(): void {
    const note = this.findNode('add_bg');
    const opacity = note?.getComponent(Opacity);
    // The moment at which the first step of `animateNewTag` ends: 10 frames of delay plus 0.2
    // seconds of growing.
    const start = frames(10) + 0.2;
    if (note)
      replaceTween(note).set({ scale: 0.3 }).delay(start).to(0.2, { scale: 1.05 }).to(frames(5), { scale: 1 }).start();
    if (opacity) replaceTween(opacity).set({ opacity: 0 }).delay(start).to(0.2, { opacity: 255 }).start();
  }

  private animateButton(): void {
    const button = this.findNode('get_btn');
    if (!button) return;
    // The button stays inactive until its delay is over, so the player can't close the window with
    // it before the card was shown. The tween switches it on again.
    button.active = false;
    replaceTween(button)
      .set({ scale: 0.75 })
      .delay(frames(20) + 0.2)
      .set({ active: true })
      .to(0.2, { scale: 1.03 })
      .to(frames(5), { scale: 1 })
      .start();
  }

  /**
   * Finds a node by its name. Looks at the direct children first, because the card also contains a node called
   * "new_tag".
   */
  private findNode(name: string): Node | undefined {
    return this.boundNode.children.find((child) => child.name === name) ?? this.getNodeWithName(name);
  }
}
