import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FinishGrowView } from './FinishGrowView';

/** Shown after the last reward of the growth fund was claimed. Closes the fund's page, too. */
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
