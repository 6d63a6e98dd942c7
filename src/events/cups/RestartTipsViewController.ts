import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RestartTipsView } from './RestartTipsView';

export enum ShowType {
  /** A cup that has run out. */
  Restart = 0,
  /** The event's cup, while the player's own is being played. */
  Begin = 1,
}

export enum CallType {
  Cancel = 0,
  Restart = 1,
  Begin = 2,
}

/** Asks before a cup begins. */
@registerClass('RestartTipsViewController')
export class RestartTipsViewController extends BaseViewController<RestartTipsView> {
  private answer = CallType.Cancel;
  private call: ((answer: CallType) => void) | undefined;

  /** Whatever closes the question without an answer is a no. */
  ask(type: ShowType): Promise<CallType> {
    this.resolveAnswer();
    return new Promise((call) => {
      this.answer = CallType.Cancel;
      this.call = call;
      this.showView(type, () => {
        // It did not come.
        if (!this.view?.isActive()) this.resolveAnswer();
      });
    });
  }

  choose(answer: CallType): void {
    this.answer = answer;
    this.hideView();
  }

  override viewDidDisappear(): void {
    this.resolveAnswer();
  }

  private resolveAnswer(): void {
    const { call, answer } = this;
    this.call = undefined;
    call?.(answer);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    RestartTipsViewController: RestartTipsViewController;
  }
}
