import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CardTaskRefreshView } from './CardTaskRefreshView';

/**
 * Asks the player whether to watch a video to replace an order. The argument of `showView` is called if the player
 * agrees.
 */
@viewController('CardTaskRefreshViewController')
export class CardTaskRefreshViewController extends BaseViewController<CardTaskRefreshView> {}
