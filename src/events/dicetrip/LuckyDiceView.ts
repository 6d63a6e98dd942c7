import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';

const FACES = [1, 2, 3, 4, 5, 6] as const;

export interface Choice {
  /** True if the player has won this throw. The window then has no close button. */
  readonly isWon: boolean;
  readonly onChoose: (face: number) => void;
}

/** Lets the player choose the number that a golden die will show. */
@registerClass('LuckyDiceView')
export class LuckyDiceView extends BaseView<'remote/-activity/-christmas/luckydice/lucky_dice_view'> {
  private choice: Choice | undefined;

  override onInit(): void {
    for (const face of FACES) this.addClickEventListenerByName(`face_${face}`, () => this.choose(face));
  }

  override onOpen(choice: Choice): void {
    this.choice = choice;
    this.setNodeActive('close_btn', !choice.isWon);
    this.setNodeActive('won', choice.isWon);
    this.setNodeActive('held', !choice.isWon);
  }

  private choose(face: number): void {
    this.choice?.onChoose(face);
    this.choice = undefined;
    this.viewController?.hideView();
  }
}
