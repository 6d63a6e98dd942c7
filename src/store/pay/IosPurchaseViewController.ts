import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PLATFORM_TYPE } from '#platform/AppEnum';
import type { IosPurchaseView } from './IosPurchaseView';

/** A purchase that the player pays on a web page. */
export interface PurchaseLinkInfo {
  readonly platformType: PLATFORM_TYPE;
  readonly payUrl: string;
  readonly amount: number;
  /** Called when the player has copied the link. */
  readonly onCopy: () => void;
}

/** Window with a link to a payment page. The player copies the link and pays in a browser. */
@viewController('IosPurchaseViewController')
export class IosPurchaseViewController extends BaseViewController<IosPurchaseView> {
  override showView(link: PurchaseLinkInfo): void {
    super.showView(link);
  }
}
