import { EventPageController } from '#activity/kit/pages/EventPageController';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TimerManager } from '#framework/time/TimerManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { PassReward } from '#pass/PassReward';
import type { GoldenPigActivityView } from './GoldenPigActivityView';
import type { GoldenPigController } from './GoldenPigController';

/**
 * Why the page has opened automatically: to invite the player to the event, or because the player has enough beans for
 * several draws.
 */
export type Opener = 'invitation' | 'beans';

/** The page can open automatically when the player has beans for exactly this many draws, at most once a day. */
const DRAWS_TO_OPEN = 5;
/** `offerPass` and `leave` open the pass only if the multiplier of the pig is at least this high. */
const MIN_PASS_MULTIPLE = 4;
/** Seconds between the message that beans are missing and the window with the pack. */
const PACK_DELAY_SECONDS = 1;

/** Opens the page of the golden pig, and offers its pass and its pack. */
@viewController('GoldenPigActivityViewController')
export class GoldenPigActivityViewController extends EventPageController<GoldenPigActivityView> {
  protected override readonly until = () => this.rules?.canDrawAfterPlay() ?? false;
  protected override readonly earningBoard = 'here';
  private packTimer = 0;

  protected get rules(): GoldenPigController | undefined {
    return Entry.getController('GoldenPigController');
  }

  private get pass(): BasePassCardViewController | undefined {
    return Entry.getController('GoldenPigPassCardViewController');
  }

  override showView(opener?: Opener, callback?: (controller: this) => void): void {
    super.showView(opener, callback);
    if (!this.isViewVisible) return;
    trackEvent('activity_page_open', { activity_name: 'goldenpig', open_type: opener ? 2 : 1 });
    if (opener !== 'beans') this.rules?.participateActivity();
  }

  /** Opens the page if the player has beans for exactly `DRAWS_TO_OPEN` draws, at most once a day. */
  checkAutoShowView(): void {
    if (this.rules?.draws !== DRAWS_TO_OPEN || !this.rules.isPlayable || !this.isTodayFirstOpen()) return;
    this.recodeViewOpen();
    this.showView('beans');
  }

  /** Shows a message that beans are missing. A second later, calls `showGiftView` if the page is still open. */
  offerBeans(): void {
    TipsManager.instance?.show('goldenpig_no_beans');
    this.cancelPackTimer();
    this.packTimer =
      Entry.getManager(TimerManager)?.delayCall(PACK_DELAY_SECONDS, () => this.isViewVisible && this.showGiftView()) ??
      0;
  }

  /** Opens the window with the pack. After the end of play, shows a message instead. */
  showGiftView(): void {
    if (this.rules?.isPlayable) Entry.getController('GoldenPigGiftViewController')?.showView();
    else TipsManager.instance?.show('activity_offline');
  }

  showPassCardView(): void {
    this.pass?.showView();
  }

  /** Opens the pass if the multiplier of the broken pig was high, at most once a day. */
  offerPass(multiple: number): void {
    if (multiple >= MIN_PASS_MULTIPLE) this.showPassOnceADay('auto');
  }

  /**
   * Opens the pass if it has unclaimed rewards and the player has too few beans for a draw. After the end of play, the
   * pass does not open.
   */
  offerPassRewards(): void {
    const { pass, rules } = this;
    pass?.passCardUpLevel();
    if (pass?.isHasUnGeted() && rules?.isPlayable && !rules.hasRedDot) this.showPassCardView();
  }

  /** Closes the page. If the pig has a high multiplier, the pass can open instead. */
  leave(): void {
    this.cancelPackTimer();
    const { pass, rules } = this;
    const isMissed = pass?.getUnlockStateByType(PassReward.High) === false && !rules?.hasRedDot;
    if (isMissed && (rules?.currentMultiple ?? 1) >= MIN_PASS_MULTIPLE && this.showPassOnceADay()) return;
    this.hideView();
  }

  private cancelPackTimer(): void {
    Entry.getManager(TimerManager)?.cancel(this.packTimer);
  }

  private showPassOnceADay(occasion = ''): boolean {
    const { pass } = this;
    if (!pass?.isTodayFirstOpen(occasion)) return false;
    pass.recodeViewOpen(occasion);
    this.showPassCardView();
    return true;
  }
}
