import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GetCardView } from './GetCardView';

/** A card from a friend has arrived. */
@registerClass('GetCardViewController')
export class GetCardViewController extends BaseViewController<GetCardView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    GetCardViewController: GetCardViewController;
  }
}
