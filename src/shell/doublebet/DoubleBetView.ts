/*
 * Connects a switch with the state of double energy in both directions: a tap toggles the state,
 * and the signal from `BoardFuncHelper` moves the switch to match it.
 */
import { BoardFuncHelper } from '#board/registry/BoardFuncHelper';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { Switch } from '#framework/widgets/Switch';
import type { DoubleBetViewController } from './DoubleBetViewController';

/** Window that explains double energy and has its switch. */
@registerClass('DoubleBetView')
export class DoubleBetView extends BaseView<'remote/-views/doublebet/double_bet_view'> {
  private subscription: { unsubscribe(): void } | undefined;

  override viewPrefabDirectory(): string {
    return 'remote/-views/doublebet';
  }

  override onInit(): void {
    const { powerType } = this.viewController as DoubleBetViewController;
    const toggle = this.getComponentWithName('switch', Switch);
    if (!toggle) return;
    toggle.onSwitchStateChanged = () => {
      BoardFuncHelper.toggleDoubleBet();
      // Sent after the toggle, so the event reports the new state.
      trackEvent('double_bet_toggle', { double_bet_switch: BoardFuncHelper.isDoubleBetEnable(powerType), scene: 3 });
    };
    // The first value isn't skipped here, unlike in `DoubleBetTipsViewController`, because it
    // gives the switch its initial position.
    this.subscription = BoardFuncHelper.doubleBetSignalFrom(powerType).subscribe((on) => {
      toggle.switchOn = on;
    });
  }

  override onDestroy(): void {
    this.subscription?.unsubscribe();
  }
}
