/*
 * Connects the closing of certain windows to the flows of `ViewAutoPopupFlow`. Both watchers are
 * instances of one class: each compares the registered name of a controller with its own list, and
 * reacts to the hide action alone. The two lists share no name, so closing a window directly
 * starts at most one of the flows. The `CloseView` flow starts `CheckTimeout` itself when it ends,
 * so windows of the first list lead there indirectly.
 */
import { nameOf } from '#framework/classes/registry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ViewAction, type ViewActionInterpolator } from '#framework/views/ViewManager';
import { ViewAutoPopupFlow } from './ViewAutoPopupFlow';

/** Calls `flow` each time one of the named windows closes. */
class ClosingWatcher implements ViewActionInterpolator {
  constructor(
    private readonly names: readonly string[],
    private readonly flow: () => void,
  ) {}

  canDealWithViewController(controller: BaseViewController): boolean {
    return this.names.includes(nameOf(controller) ?? '');
  }

  executeWithViewAction(_controller: BaseViewController, action: ViewAction): void {
    if (action === ViewAction.Hide) this.flow();
  }
}

export const ViewAutoPopupInterpolator = new ClosingWatcher(
  [
    'GiftPackViewController',
    'CommonRewardViewController',
    'SettingViewController',
    'StoreViewController',
    'StoreHotSaleQuickViewController',
    'PlusPowerViewController',
    'RewardViewController',
    'SkyCompetitionViewController',
  ],
  () => ViewAutoPopupFlow.executeCloseViewProcess(),
);

export const CheckTimeoutInterpolator = new ClosingWatcher(
  [
    'WareHouseViewController',
    'MergeLineViewController',
    'CardTaskRefreshViewController',
    'CardCollectRewardViewController',
    'JigsawViewController',
    'GameStoneViewController',
    'BangerWhipViewController',
    'YearsEvePrayViewController',
  ],
  () => ViewAutoPopupFlow.executeCheckTimeoutProcess(),
);
