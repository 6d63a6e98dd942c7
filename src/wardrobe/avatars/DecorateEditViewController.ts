import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { DecorateEditView } from './DecorateEditView';

/** Controls the window for the player's avatar, frame and card. */
@viewController('DecorateEditViewController')
export class DecorateEditViewController extends BaseViewController<DecorateEditView> {}
