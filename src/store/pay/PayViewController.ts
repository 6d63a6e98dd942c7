import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PayView } from './PayView';

export interface PayNotice {
  readonly ok?: (() => void) | undefined;
  readonly cancel?: (() => void) | undefined;
  /** What is paid with play money; without it the player is sent to a service to pay there. */
  readonly goods?: { readonly name: string; readonly price: number };
}

/** The last question before money is spent. */
@viewController('PayViewController')
export class PayViewController extends BaseViewController<PayView> {
  /** Resolves when the notice has gone, whatever the player did. */
  showViewWithCallback(ok?: () => void, cancel?: () => void): Promise<void> {
    return showAndWait(this, { ok, cancel } satisfies PayNotice);
  }

  /** `price` in yuan. True when the player agreed. */
  async payWithPlayMoney(name: string, price: number): Promise<boolean> {
    let agreed = false;
    const ok = (): void => {
      agreed = true;
    };
    await showAndWait(this, { ok, goods: { name, price } } satisfies PayNotice);
    return agreed;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    PayViewController: PayViewController;
  }
}
