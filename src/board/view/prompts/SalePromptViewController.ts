import type { BaseItem } from '#board/items/BaseItem';
import { viewController } from '#framework/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SalePromptView } from './SalePromptView';

declare module '#framework/Controllers' {
  interface Controllers {
    SalePromptViewController: SalePromptViewController;
  }
}

export enum DealType {
  SPEED_UP = 0,
  UNLOCK = 1,
  SALE = 2,
}

export interface SalePromptRequest<
  Data extends { readonly item?: BaseItem | undefined } = { readonly item?: BaseItem | undefined },
> {
  readonly type: DealType;
  /** What is selected on the board. */
  readonly data?: Data | undefined;
  /** Diamonds to spend. */
  readonly count?: number;
  readonly callback: (data: Data | undefined) => void;
  /** Told at every close. */
  readonly cancelCall?: () => void;
}

/** Asks before something valuable is sold, or many diamonds are spent. */
@viewController('SalePromptViewController')
export class SalePromptViewController extends BaseViewController<SalePromptView> {
  override viewNeverCame({ cancelCall }: SalePromptRequest): void {
    cancelCall?.();
  }
}
