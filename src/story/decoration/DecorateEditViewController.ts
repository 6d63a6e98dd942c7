import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { DecorateEditView } from './DecorateEditView';

/** Controls the window in which the player chooses an avatar, a frame and a card. */
@viewController('DecorateEditViewController')
export class DecorateEditViewController extends BaseViewController<DecorateEditView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    DecorateEditViewController: DecorateEditViewController;
  }
}
