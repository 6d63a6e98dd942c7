import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BuyCardView } from './BuyCardView';

/** Shows the cards that were bought; opened with them. */
@registerClass('BuyCardViewController')
export class BuyCardViewController extends BaseViewController<BuyCardView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    BuyCardViewController: BuyCardViewController;
  }
}
