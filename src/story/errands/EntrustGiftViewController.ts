import type { EntrustData } from '#data/parts/EntrustData';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { EntrustGiftView } from './EntrustGiftView';

/** What a friend brings along when he asks for help. */
@viewController('EntrustGiftViewController')
export class EntrustGiftViewController extends BaseViewController<EntrustGiftView> {
  showViewPromise(entrust: EntrustData): Promise<void> {
    return showAndWait(this, entrust);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    EntrustGiftViewController: EntrustGiftViewController;
  }
}
