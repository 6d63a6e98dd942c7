import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { PLATFORM_TYPE } from '#platform/AppEnum';
import type { IosPurchaseView } from './IosPurchaseView';

/** An order that is paid on a page of its own. */
export interface PurchaseLinkInfo {
  readonly platformType: PLATFORM_TYPE;
  readonly payUrl: string;
  readonly amount: number;
}

/** For apps in which nothing may be paid: the player takes the link to a browser. */
@viewController('IosPurchaseViewController')
export class IosPurchaseViewController extends BaseViewController<IosPurchaseView> {
  override showView(link: PurchaseLinkInfo): void {
    super.showView(link);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    IosPurchaseViewController: IosPurchaseViewController;
  }
}
