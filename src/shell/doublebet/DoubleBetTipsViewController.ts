import { skip } from 'rxjs';
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { DoubleBetTipsView } from './DoubleBetTipsView';

/**
 * Shows a picture when double energy is switched on or off, but only while `powerType` is the current type of energy.
 */
@registerClass('DoubleBetTipsViewController')
export class DoubleBetTipsViewController extends BaseViewController<DoubleBetTipsView> {
  protected readonly powerType: ResourceType = ResourceType.Power;
  private subscription: { unsubscribe(): void } | undefined;

  override onGameStart(): void {
    this.subscription = BoardFuncHelper.doubleBetSignalFrom(this.powerType)
      .pipe(skip(1))
      .subscribe((on) => {
        if (BoardFuncHelper.powerType === this.powerType) this.showView(on);
      });
  }

  override onDestroy(): void {
    this.subscription?.unsubscribe();
  }

  override showView(isOn: boolean): void {
    super.showView(isOn);
  }
}
