import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EnActivityType } from '#schema/pb';
import type { PassCardUnlockView } from './PassCardUnlockView';

/** A level that the player can buy for diamonds. */
export interface LevelOffer {
  readonly activityType: EnActivityType;
  readonly unlockLevel: number;
  readonly unlockPrice: number;
  readonly unlockCallback: () => void;
}

/** Opens a prompt that offers a level of a pass for diamonds. */
@registerClass('PassCardUnlockViewController')
export class PassCardUnlockViewController extends BaseViewController<PassCardUnlockView> {
  override showView(offer: LevelOffer): void {
    super.showView(offer);
  }
}
