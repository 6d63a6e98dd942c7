import { restartWanted } from '#framework/delivery';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import { TipsManager } from '#framework/views/TipsManager';
import { PlatformManager } from '#platform/PlatformManager';
import type { CommonView } from './CommonView';

export interface CommonTipOptions {
  /** Texts are keys of the text table, or plain. */
  readonly tip?: string | undefined;
  readonly title?: string | undefined;
  readonly greenBtnText?: string | undefined;
  readonly redBtnText?: string | undefined;
  readonly isShowRedBtn?: boolean | undefined;
  /** What the green button does cannot be undone, so it is red as well. */
  readonly isDanger?: boolean | undefined;
  readonly greenBtnCall?: (() => void) | undefined;
  readonly redBtnCall?: (() => void) | undefined;
  /** Any other end of the prompt; with it, there is a close button. */
  readonly closeCall?: (() => void) | undefined;
}

/** The one dialog for questions and errors of the whole game. */
@registerClass('CommonViewController')
export class CommonViewController extends BaseViewController<CommonView> {
  private hasOfferedRestart = false;

  override onInit(): void {
    restartWanted.attach('CommonViewController', () => this.offerRestart());
  }

  showTip(
    tip: string,
    greenBtnCall?: () => void,
    closeCall?: () => void,
    greenBtnText = '',
    isShowRedBtn = false,
  ): void {
    this.showView({ tip, greenBtnCall, closeCall, greenBtnText, isShowRedBtn });
  }

  override showView(options: CommonTipOptions, callback?: (controller: this) => void): void {
    super.showView(options, callback);
  }

  /** Asked once; who plays on is only reminded. */
  private offerRestart(): void {
    const text = '这里要重新打开游戏才能看到，进度都在，放心吧。';
    const restart = () => PlatformManager.instance.platform?.restartGame();
    if (this.hasOfferedRestart) TipsManager.instance?.show(text);
    else this.showTip(text, restart, () => {}, '重新打开');
    this.hasOfferedRestart = true;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CommonViewController: CommonViewController;
  }
}
