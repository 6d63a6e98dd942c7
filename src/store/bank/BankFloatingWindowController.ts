import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { BankController, BankProgressInfo } from './BankController';
import type { BankFloatingWindow, StripGain } from './BankFloatingWindow';
import { BankTriggerType } from './BankViewController';
import { GainRule } from './GainRule';
import { pigHit, pigIdle } from './savings';

/**
 * Opens a strip at the left edge of the screen when an order adds diamonds. The order bar has its own view for this, so
 * nothing calls `showFloatingWindow` at the moment.
 */
@registerClass('BankFloatingWindowController')
export class BankFloatingWindowController extends BaseViewController<BankFloatingWindow> {
  /** The next animation counts up from this number of diamonds. */
  savingValue = 0;
  /** The idle animation that `getPigSpine()` returned last. */
  lastPiggyAnim = pigIdle(0);
  private readonly rule = new GainRule();

  override onGameStart(): void {
    this.savingValue = this.bank?.bankValue ?? 0;
  }

  showFloatingWindow(info: BankProgressInfo | undefined): void {
    if (!info?.showWindow) return;
    const progress = this.bank?.getProgress() ?? 0;
    const trigger = this.rule.triggerOf(info, progress);
    if (trigger === undefined) return;
    const isFull = progress >= 1;
    const opensBank = info.showBankView || isFull;
    const shown = () => opensBank && Entry.getController('BankViewController')?.tryAutoShowView(trigger);
    const gain: StripGain = { from: info.startPosition, isLost: isFull && !info.isFirstLimit, shown };
    this.showView(gain);
  }

  showBankView(): void {
    Entry.getController('BankViewController')?.displayView({ triggerType: BankTriggerType.BOARD });
  }

  getPigSpine(): string {
    this.lastPiggyAnim = pigIdle(this.bank?.getProgress() ?? 0);
    return this.lastPiggyAnim;
  }

  getPigHitSpine(): string {
    return pigHit(this.bank?.getProgress() ?? 0);
  }

  playingShowAnimation(): void {
    if (this.view?.isActive()) void this.view.slideIn();
  }

  playingHideAnimation(): void {
    if (this.view?.isActive()) void this.view.slideOut();
  }

  private get bank(): BankController | undefined {
    return Entry.getController('BankController');
  }
}
