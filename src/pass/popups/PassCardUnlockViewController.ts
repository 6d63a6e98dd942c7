import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EnActivityType } from '#schema/pb';
import type { PassCardUnlockView } from './PassCardUnlockView';

/** A level that diamonds can buy. */
export interface LevelOffer {
  readonly activityType: EnActivityType;
  readonly unlockLevel: number;
  readonly unlockPrice: number;
  readonly unlockCallback: () => void;
}

/** Asks whether the player wants to buy the way to a level of a pass. */
@registerClass('PassCardUnlockViewController')
export class PassCardUnlockViewController extends BaseViewController<PassCardUnlockView> {
  override showView(offer: LevelOffer): void {
    super.showView(offer);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PassCardUnlockViewController: PassCardUnlockViewController;
  }
}
