import { EventPageController } from '#activity/kit/EventPageController';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';
import { trackEvent } from '#framework/trackEvent';
import { TipsManager } from '#framework/views/TipsManager';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { PassReward } from '#pass/PassReward';
import type { GoldenPigActivityView } from './GoldenPigActivityView';
import type { GoldenPigController } from './GoldenPigController';

/** What has opened the page, when the player did not. */
export type Opener = 'invitation' | 'beans';

/** So many draws open the page by themselves, once a day. */
const ENOUGH = 5;
/** From this multiple on the prize is worth a word about the pass. */
const WORTH_IT = 4;
/** Seconds that somebody without beans has to read why. */
const READING = 1;

/** Opens the golden pig, and offers its pass and its pack at the right moments. */
@viewController('GoldenPigActivityViewController')
export class GoldenPigActivityViewController extends EventPageController<GoldenPigActivityView> {
  protected override readonly until = () => this.rules?.afterPlay() ?? false;
  protected override readonly earned = 'here';
  private gift = 0;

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

  /** Orders have paid beans: with enough of them the page opens by itself. */
  checkAutoShowView(): void {
    if (this.rules?.draws !== ENOUGH || !this.rules.isPlayable || !this.isTodayFirstOpen()) return;
    this.recodeViewOpen();
    this.showView('beans');
  }

  /** A draw that cannot be paid. */
  offerBeans(): void {
    TipsManager.instance?.show('goldenpig_no_beans');
    this.forgetGift();
    this.gift =
      Entry.getManager(TimerManager)?.delayCall(READING, () => this.isViewVisible && this.showGiftView()) ?? 0;
  }

  /** What is left can still be drawn on the day after play, but nothing is sold for it any more. */
  showGiftView(): void {
    if (this.rules?.isPlayable) Entry.getController('GoldenPigGiftViewController')?.showView();
    else TipsManager.instance?.show('activity_offline');
  }

  showPassCardView(): void {
    this.pass?.showView();
  }

  /** A good prize was paid. */
  offerPass(multiple: number): void {
    if (multiple >= WORTH_IT) this.showPassOnceADay('auto');
  }

  /** Something of the pass waits, and there is nothing else to do here. */
  offerPassRewards(): void {
    const { pass, rules } = this;
    pass?.passCardUpLevel();
    if (pass?.isHasUnGeted() && rules?.isPlayable && !rules.hasRedDot) this.showPassCardView();
  }

  /** Who leaves a pig that is worth something and has no beans left hears of the pass first, once a day. */
  leave(): void {
    this.forgetGift();
    const { pass, rules } = this;
    const isMissed = pass?.getUnlockStateByType(PassReward.High) === false && !rules?.hasRedDot;
    if (isMissed && (rules?.currentMultiple ?? 1) >= WORTH_IT && this.showPassOnceADay()) return;
    this.hideView();
  }

  private forgetGift(): void {
    Entry.getManager(TimerManager)?.cancel(this.gift);
  }

  private showPassOnceADay(occasion = ''): boolean {
    const { pass } = this;
    if (!pass?.isTodayFirstOpen(occasion)) return false;
    pass.recodeViewOpen(occasion);
    this.showPassCardView();
    return true;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GoldenPigActivityViewController: GoldenPigActivityViewController;
  }
}
