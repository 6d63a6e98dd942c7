import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { FinishGrowView } from './FinishGrowView';

/**
 * Window that opens when the player has claimed the last reward of the growth fund. When it closes, the fund's page
 * closes, too.
 */
@registerClass('FinishGrowViewController')
export class FinishGrowViewController extends BaseViewController<FinishGrowView> {
  override viewDidDisappear(): void {
    Entry.getController('GrowthFundViewController')?.hideView();
  }
}
