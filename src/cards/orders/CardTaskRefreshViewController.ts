import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardTaskRefreshView } from './CardTaskRefreshView';

/** Asks before a video exchanges an order for main-line cards; opened with what then happens. */
@viewController('CardTaskRefreshViewController')
export class CardTaskRefreshViewController extends BaseViewController<CardTaskRefreshView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    CardTaskRefreshViewController: CardTaskRefreshViewController;
  }
}
