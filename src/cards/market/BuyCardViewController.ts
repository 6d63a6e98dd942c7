import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BuyCardView } from './BuyCardView';

/** Opens the window with the bought cards. The argument of `showView` is the list of cards. */
@registerClass('BuyCardViewController')
export class BuyCardViewController extends BaseViewController<BuyCardView> {}
