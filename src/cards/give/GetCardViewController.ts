import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GetCardView } from './GetCardView';

/** Opens the window that shows a card from a friend. */
@registerClass('GetCardViewController')
export class GetCardViewController extends BaseViewController<GetCardView> {}
