import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { EntrustDetailView } from './EntrustDetailView';
import type { EntrustTask } from './EntrustTask';

export enum DetailType {
  NONE = 0,
  /** Asks whether to accept a commission, although this cancels the orders for cats. */
  ACCEPT = 1,
  /** Shows the rewards of an order. */
  DETAIL = 2,
}

export interface DetailData {
  readonly type: DetailType;
  readonly task?: EntrustTask;
  readonly closeFunc?: (isAccepted: boolean) => void;
}

@viewController('EntrustDetailViewController')
export class EntrustDetailViewController extends BaseViewController<EntrustDetailView> {
  async showViewWithData(data: DetailData): Promise<void> {
    await new Promise<void>((shown) => this.showView(data, () => shown()));
    if (!this.view?.isActive()) data.closeFunc?.(false);
  }
}
