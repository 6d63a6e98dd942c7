import { Opacity } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { registerClass } from '#framework/registry';
import { CardController } from '../CardController';
import { BaseCardView } from '../singlecard/BaseCardView';
import { frames, move, popTo, turnOver } from './motion';

/** Shows a card that the player has received from a friend. */
@registerClass('GetCardView')
export class GetCardView extends BaseCardView {
  private cardScale = 1;

  viewPrefabDirectory(): string {
    return 'remote/-card/give';
  }

  override addEventListeners(): void {
    this.cardScale = this.piece('single_card_view')?.scale ?? 1;
    this.singleCardView?.doNotShowTags();
    this.addClickEventListenerByName('get_btn', () => this.viewController?.hideView());
  }

  override onOpen(parameter?: Parameters<BaseCardView['onOpen']>[0]): void {
    super.onOpen(parameter);
    playSound(AudioPath.WILD_CARD_SHOW);
    this.showCard();
    for (const [i, letter] of (this.piece('goods_tittle')?.children ?? []).entries()) this.showLetter(letter, i);
    this.showMark();
    this.showNote();
    this.showButton();
  }

  override onClose(): void {
    const cardId = this.parameter?.cardId;
    super.onClose();
    if (cardId) CardController.instance?.checkGroupCardAllGet(cardId);
  }

  private showCard(): void {
    const [card, light] = [this.piece('single_card_view'), this.piece('light')];
    if (card) card.scale = 0.3 * this.cardScale;
    if (light) light.scale = 0.5;
    turnOver(this.piece('cards'));
    popTo(card, this.cardScale);
    popTo(light, 1);
  }

  private showLetter(letter: Node, place: number): void {
    const start = frames(8 + 2 * place);
    move(letter)
      .set({ scale: 0.5 })
      .delay(start)
      .to(frames(5), { scale: 1.07 })
      .to(frames(4), { scale: 0.97 })
      .to(frames(4), { scale: 1 })
      .start();
    const opacity = letter.getComponent(Opacity);
    if (opacity) move(opacity).set({ opacity: 0 }).delay(start).to(frames(5), { opacity: 255 }).start();
  }

  private showMark(): void {
    const mark = this.piece('new_tag');
    if (!mark) return;
    move(mark)
      .set({ scale: 0, angle: 0 })
      .delay(frames(10))
      .to(0.2, { scale: 1.03, angle: 10 })
      .to(frames(5), { scale: 1, angle: -8 })
      .to(frames(5), { angle: 6 })
      .to(frames(5), { angle: 0 })
      .start();
  }

  private showNote(): void {
    const note = this.piece('add_bg');
    const opacity = note?.getComponent(Opacity);
    const start = frames(10) + 0.2;
    if (note) move(note).set({ scale: 0.3 }).delay(start).to(0.2, { scale: 1.05 }).to(frames(5), { scale: 1 }).start();
    if (opacity) move(opacity).set({ opacity: 0 }).delay(start).to(0.2, { opacity: 255 }).start();
  }

  private showButton(): void {
    const button = this.piece('get_btn');
    if (!button) return;
    button.active = false;
    move(button)
      .set({ scale: 0.75 })
      .delay(frames(20) + 0.2)
      .set({ active: true })
      .to(0.2, { scale: 1.03 })
      .to(frames(5), { scale: 1 })
      .start();
  }

  /** Finds a direct child first, because the card also contains a node called "new_tag". */
  private piece(name: string): Node | undefined {
    return this.boundNode.children.find((child) => child.name === name) ?? this.getNodeWithName(name);
  }
}
