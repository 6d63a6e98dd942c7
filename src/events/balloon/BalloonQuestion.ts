import { BaseController } from '#framework/BaseController';
import { controller } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { nextFramePromise } from '#framework/GameUtils';
import { PromiseError } from '#framework/PromiseError';
import { showAndWait } from '#framework/views/showAndWait';
import type {} from '#shell/prompt/CommonViewController';

/** Asks before an order takes the thing with the naughty balloon, which may run away then. */
@controller('BalloonTaskCompletePromptViewController')
export class BalloonQuestion extends BaseController {
  /** Rejects when the player would rather keep it. */
  async showPrompt(): Promise<void> {
    let isAgreed = false;
    await showAndWait(Entry.getController('CommonViewController'), {
      tip: '这件东西上系着调皮气球，现在交出去，它可能会溜走。',
      greenBtnText: '交出去',
      redBtnText: '再等等',
      isShowRedBtn: true,
      greenBtnCall: () => {
        isAgreed = true;
      },
      closeCall: () => undefined,
    });
    // The answer comes when the question has gone altogether.
    await nextFramePromise();
    if (!isAgreed) throw new PromiseError('Cancel complet task!');
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    BalloonTaskCompletePromptViewController: BalloonQuestion;
  }
}
