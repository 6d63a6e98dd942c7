/*
 * Splits the text it is opened with into a user id and a number of seconds, and counts these down
 * in the hint. A repeating timer redraws the hint until the window closes.
 */
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { fitNotice } from '#framework/widgets/fitNotice';
import { copyOnTap } from './copyOnTap';

/** Shows a countdown to the end of a ban. */
@registerClass('LoginBanPromptView')
export class LoginBanPromptView extends BaseView {
  private countDown: number | undefined;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/loginban/';
  }

  override onInit(): void {
    copyOnTap(this, 'uid');
  }

  override onOpen(text: string): void {
    const [uid = '', seconds = ''] = text.split('_');
    // For "42_90" this is 90. A missing, unreadable or negative number becomes 0.
    let secondsLeft = Math.max(0, Number.parseInt(seconds, 10) || 0);
    this.setText('uid', uid);
    const showRemainingTime = (): void => {
      this.setText('hint', i18nManager.getLabel('tishi_zuobifengjin', [secondsLeft]));
      // Lowered after drawing, so the first text shows the full time. The count stops at 0.
      if (secondsLeft > 0) secondsLeft--;
    };
    // Otherwise the loop of an earlier opening would go on writing its own count into the same
    // hint.
    this.timerManager?.cancel(this.countDown ?? 0);
    showRemainingTime();
    fitNotice(this.boundNode, 'hint', ['uid'], false);
    this.countDown = this.loopCall(1, 1, showRemainingTime);
  }

  override onClose(): void {
    this.timerManager?.cancel(this.countDown ?? 0);
  }
}
