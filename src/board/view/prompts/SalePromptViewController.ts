import type { BaseItem } from '#board/items/BaseItem';
import { viewController } from '#framework/classes/decorators';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SalePromptView } from './SalePromptView';

export enum DealType {
  SPEED_UP = 0,
  UNLOCK = 1,
  SALE = 2,
}

export interface SalePromptRequest<
  Data extends { readonly item?: BaseItem | undefined } = { readonly item?: BaseItem | undefined },
> {
  readonly type: DealType;
  /** What is selected on the board, with its item. */
  readonly data?: Data | undefined;
  /** Price in diamonds. */
  readonly count?: number;
  readonly callback: (data: Data | undefined) => void;
  /** Called whenever the window closes, also after `callback`. */
  readonly cancelCall?: () => void;
}

/** Asks the player to confirm an action: to sell or discard an item, or to pay diamonds. */
@viewController('SalePromptViewController')
export class SalePromptViewController extends BaseViewController<SalePromptView> {
  override viewDidNotAppear({ cancelCall }: SalePromptRequest): void {
    cancelCall?.();
  }
}
