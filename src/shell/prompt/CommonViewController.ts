import { restartNeeded } from '#framework/downloadPart';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { PlatformManager } from '#platform/PlatformManager';
import type { CommonView } from './CommonView';

interface Question {
  /** Texts are keys of the text table, or plain. */
  readonly tip?: string | undefined;
  readonly title?: string | undefined;
  readonly greenBtnText?: string | undefined;
  readonly redBtnText?: string | undefined;
  readonly isShowRedBtn?: boolean | undefined;
  /** What the green button does cannot be undone, so it is red as well. */
  readonly isDanger?: boolean | undefined;
  readonly redBtnCall?: (() => void) | undefined;
}

/**
 * `closeCall` is any other end of the prompt; with it, there is a close button. It also answers for a button without a
 * call of its own: whoever can be told to cancel says what the green button does.
 */
type Answers =
  | { readonly greenBtnCall?: (() => void) | undefined; readonly closeCall?: undefined }
  | { readonly greenBtnCall: () => void; readonly closeCall: () => void };

export type CommonTipOptions = Question & Answers;

/** The one dialog for questions and errors of the whole game. */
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
    const answers = closeCall ? { greenBtnCall: greenBtnCall ?? closeCall, closeCall } : { greenBtnCall };
    this.showView({ tip, greenBtnText, isShowRedBtn, ...answers });
  }

  override showView(options: CommonTipOptions, callback?: (controller: this) => void): void {
    super.showView(options, callback);
  }

  /** It counts as closed, unless it could not be asked. */
  override viewNeverCame({ closeCall }: CommonTipOptions, error?: unknown): void {
    if (closeCall && !error) void Promise.resolve().then(closeCall);
  }

  /** Asked once; who plays on is only reminded. */
  private offerRestart(): void {
    const text = 'UI_reopen_game';
    const restart = () => PlatformManager.instance.platform?.restartGame();
    if (this.hasOfferedRestart) TipsManager.instance?.show(text);
    else this.showTip(text, restart, () => {}, 'UI_reopen');
    this.hasOfferedRestart = true;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CommonViewController: CommonViewController;
  }
}
