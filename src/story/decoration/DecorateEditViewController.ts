import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { DecorateEditView } from './DecorateEditView';

/** Where a player chooses his face, the frame around it and the card behind his name. */
@viewController('DecorateEditViewController')
export class DecorateEditViewController extends BaseViewController<DecorateEditView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    DecorateEditViewController: DecorateEditViewController;
  }
}
