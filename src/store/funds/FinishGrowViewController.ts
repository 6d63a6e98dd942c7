import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FinishGrowView } from './FinishGrowView';

/** Says goodbye when the last fruit of the growth fund was picked; the fund's page closes with it. */
@registerClass('FinishGrowViewController')
export class FinishGrowViewController extends BaseViewController<FinishGrowView> {
  override viewDidDisappear(): void {
    Entry.getController('GrowthFundViewController')?.hideView();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    FinishGrowViewController: FinishGrowViewController;
  }
}
