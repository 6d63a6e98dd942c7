import { restartNeeded } from '#framework/assets/downloadPart';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { PlatformManager } from '#platform/PlatformManager';
import type { CommonView } from './CommonView';

interface PromptOptions {
  /** A text or a text key, like all texts of the prompt. */
  readonly tip?: string | undefined;
  readonly title?: string | undefined;
  readonly greenBtnText?: string | undefined;
  readonly redBtnText?: string | undefined;
  readonly isShowRedBtn?: boolean | undefined;
  /** True if the action can't be undone. The green button is then red. */
  readonly isDanger?: boolean | undefined;
  readonly redBtnCall?: (() => void) | undefined;
  /**
   * Called during the tap on the green button, before the window closes. Needed for functions that a runtime allows only
   * during a touch.
   */
  readonly onGreenTap?: (() => void) | undefined;
}

/**
 * A prompt with `closeCall` has a close button, and also needs `greenBtnCall`. Otherwise, its green button would call
 * `closeCall`.
 */
type PromptCallbacks =
  | { readonly greenBtnCall?: (() => void) | undefined; readonly closeCall?: undefined }
  | { readonly greenBtnCall: () => void; readonly closeCall: () => void };

export type CommonTipOptions = PromptOptions & PromptCallbacks;

/** Controller of the window that shows questions and errors. */
@registerClass('CommonViewController')
export class CommonViewController extends BaseViewController<CommonView> {
  private hasOfferedRestart = false;

  override onInit(): void {
    restartNeeded.attach('CommonViewController', () => this.offerRestart());
  }

  showTip(
    tip: string,
    greenBtnCall?: () => void,
    closeCall?: () => void,
    greenBtnText = '',
    isShowRedBtn = false,
  ): void {
    const callbacks = closeCall ? { greenBtnCall: greenBtnCall ?? closeCall, closeCall } : { greenBtnCall };
    this.showView({ tip, greenBtnText, isShowRedBtn, ...callbacks });
  }

  override showView(options: CommonTipOptions, callback?: (controller: this) => void): void {
    super.showView(options, callback);
  }

  /** Calls `closeCall` if the question was cancelled before it appeared, but not if its window could not be loaded. */
  override viewDidNotAppear({ closeCall }: CommonTipOptions, error?: unknown): void {
    if (closeCall && !error) void Promise.resolve().then(closeCall);
  }

  /**
   * Asks the player to restart the game. The first call shows a prompt with a restart button, later calls only a short
   * message.
   */
  private offerRestart(): void {
    const text = 'UI_reopen_game';
    const restart = () => PlatformManager.instance.platform?.restartGame();
    if (this.hasOfferedRestart) TipsManager.instance?.show(text);
    else this.showTip(text, restart, () => {}, 'UI_reopen');
    this.hasOfferedRestart = true;
  }
}
