import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { PayView } from './PayView';

export interface PayNotice {
  readonly ok?: (() => void) | undefined;
  readonly cancel?: (() => void) | undefined;
  /** The goods if the player pays with play money. undefined if they pay in a customer-service chat. */
  readonly goods?: { readonly name: string; readonly price: number };
}

/** Asks the player to confirm a payment. */
@viewController('PayViewController')
export class PayViewController extends BaseViewController<PayView> {
  /** Opens the window. Resolves when it is closed, whether the player agreed or not. */
  showViewWithCallback(ok?: () => void, cancel?: () => void): Promise<void> {
    return showAndWait(this, { ok, cancel } satisfies PayNotice);
  }

  /** Returns true if the player agreed. `price` is in yuan. */
  async payWithPlayMoney(name: string, price: number): Promise<boolean> {
    let agreed = false;
    const ok = (): void => {
      agreed = true;
    };
    await showAndWait(this, { ok, goods: { name, price } } satisfies PayNotice);
    return agreed;
  }
}
