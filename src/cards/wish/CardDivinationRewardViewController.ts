import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { CardData } from '../records/CardData';
import type { CardDivinationRewardView } from './CardDivinationRewardView';

export interface WishResult {
  /** undefined if this version of the game does not know the card. */
  readonly card: CardData | undefined;
  /** True if the player got the card that they wished for. */
  readonly success: boolean;
}

/** Opens the window with the card from a wish. */
@registerClass('CardDivinationRewardViewController')
export class CardDivinationRewardViewController extends BaseViewController<CardDivinationRewardView> {
  /** Shows the card that the player got from a wish. Resolves when the window has closed. */
  popUpReward(card: CardData | undefined, success: boolean): Promise<void> {
    return showAndWait(this, { card, success } satisfies WishResult);
  }
}
