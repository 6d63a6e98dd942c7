import { restartWanted } from '#framework/delivery';
import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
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
  override onInit(): void {
    restartWanted.attach('CommonViewController', () => {
      const restart = () => PlatformManager.instance.platform?.restartGame();
      this.showTip('这里要重新打开游戏才能看到，进度都在，放心吧。', restart, () => {}, '重新打开');
    });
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
}

declare module '#framework/Controllers' {
  interface Controllers {
    CommonViewController: CommonViewController;
  }
}
