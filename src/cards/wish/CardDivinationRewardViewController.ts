import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { CardData } from '../records/CardData';
import type { CardDivinationRewardView } from './CardDivinationRewardView';

export interface WishResult {
  /** Nothing when this version does not know the card. */
  readonly card: CardData | undefined;
  /** It is the one that was wished for. */
  readonly success: boolean;
}

/** Presents the card that a wish has brought. */
@registerClass('CardDivinationRewardViewController')
export class CardDivinationRewardViewController extends BaseViewController<CardDivinationRewardView> {
  /** Until the player has taken it. */
  popUpReward(card: CardData | undefined, success: boolean): Promise<void> {
    return showAndWait(this, { card, success } satisfies WishResult);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardDivinationRewardViewController: CardDivinationRewardViewController;
  }
}
