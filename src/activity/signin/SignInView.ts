/*
 * Runs the sign-in window: it builds a cell for each child of `items`, redraws them from the
 * controller's state and claims gifts. The main button and the cells meet in `take`, which waits
 * for the controller and then refreshes, if the window is still active. A status event also leads
 * to `upUI`, which closes the window once the sign-in can no longer be shown. The raised resource
 * counters are shared with the rest of the screen, so both `take` and `onClose` put them back.
 */
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { Opacity } from '#engine/components/Opacity';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { ActivitySignInItem } from './ActivitySignInItem';
import { SignInKind, type SignInOpening, type SignInViewController, SignOpenType } from './SignInViewController';

/**
 * After the reward window has closed, the player's resource counters stay above the dimmed background for this many
 * seconds.
 */
const ANIMATION_SECONDS = 1.6;

/** Window with seven daily gifts. It updates itself when a new day starts. */
@registerClass('SignInView')
export class SignInView extends BaseView<'remote/signin/prefab/sign_in_view'> {
  private days: readonly ActivitySignInItem[] = [];
  private finishCall: (() => void) | undefined;

  override onInit(): void {
    const cells = this.getNodeWithName('items')?.children ?? [];
    // The position of a cell among its siblings is its day index, so the order of the children in
    // the prefab decides which gift each one shows and claims.
    this.days = cells.map((cell, index) => new ActivitySignInItem(this, this.rules, index, cell));
    this.addClickEventListenerByName('signin_btn', () => this.sign());
    this.addEventListener(EventName.ACTIVITY_ONLINE_STATUS_CHANGE, () => this.upUI());
    this.loopCall(0, 1, this.showTime);
    this.startDecorations();
  }

  /**
   * Without arguments, the opening counts as a tap on the button, and nothing is called on
   * closing.
   */
  override onOpen({ type = SignOpenType.Button, finishCall }: SignInOpening = {}): void {
    this.finishCall = finishCall;
    if (type === SignOpenType.BeiDong) this.rules.todayIsOpened = true;
    trackEvent('check_open', { trigger_type: type, activity_name: 'christmas' });
    this.upUI();
  }

  override onClose(): void {
    // Needed when the window closes during a claim or before the delay in `take` ends; otherwise
    // the counters could stay above the dim.
    setCountersAboveDim(false);
    refreshRedDots(RedDotType.SignIn);
    // Cleared before the call, so that it runs once per opening and a callback that opens the
    // window again does not lose its new `finishCall`.
    const { finishCall } = this;
    this.finishCall = undefined;
    finishCall?.();
  }

  upUI(): void {
    const { rules } = this;
    // Leaves before touching the cells, as there is nothing to draw once the sign-in is over.
    if (!rules.canShow()) {
      rules.hideView();
      return;
    }
    for (const day of this.days) day.upUI();
    const isSigned = rules.getSignedToday();
    this.setNodeActive('signin_btn', !isSigned);
    this.setNodeActive('signined_btn', isSigned);
    // The countdown matters only after today's claim and while another day follows.
    this.setNodeActive('clock', isSigned && !rules.isLastDay());
    rules.resetDate();
    this.showTime();
  }

  sign(): Promise<void> {
    return this.take(this.rules.getTodayIndex());
  }

  /**
   * Claims the gift of a day, even if the window was closed during a video. While the window is open, the player's
   * resource counters are above the dimmed background.
   */
  async take(index: number, kind = SignInKind.Today): Promise<void> {
    if (this.isActive()) setCountersAboveDim(true, this.boundNode);
    await this.rules.signByDay(index, kind);
    // The window may have closed during the wait. The claim stands, but `onClose` has already
    // lowered the counters and there is nothing to redraw.
    if (!this.isActive()) return;
    this.upUI();
    this.delayCall(ANIMATION_SECONDS, () => setCountersAboveDim(false));
  }

  private get rules(): SignInViewController {
    return this.viewController as SignInViewController;
  }

  private showTime(): void {
    this.setText('time_label', TickManager.formatTimeWithoutUnit(this.rules.getNextSignTime()));
  }

  private startDecorations(): void {
    const light = this.getNodeWithName('title_light');
    const opacity = this.getComponentWithName('title_light', Opacity);
    // One tween turns the node and the other fades its opacity, so they run independently. A turn
    // takes 2 seconds and a fade cycle 2 + 1 + 1 = 4, so the light fades in and out during every
    // second turn.
    if (light) tween(light).by(2, { angle: 360 }).repeatForever().start();
    if (opacity) tween(opacity).delay(2).to(1, { opacity: 255 }).to(1, { opacity: 0 }).repeatForever().start();
    const button = this.getNodeWithName('signin');
    if (button) tween(button).to(0.9, { scale: 0.9 }).to(0.9, { scale: 1 }).repeatForever().start();
  }
}
