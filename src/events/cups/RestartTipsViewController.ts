import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { RestartTipsView } from './RestartTipsView';

export enum ShowType {
  /** Asks before a cup is started again after its time limit. */
  Restart = 0,
  /** Asks before the event's cup is started while the player is playing another cup. */
  Begin = 1,
}

export enum CallType {
  Cancel = 0,
  Restart = 1,
  Begin = 2,
}

export interface CupStart {
  readonly type: ShowType;
  readonly cupId: string;
}

/** Asks the player for a confirmation before a cup is started. */
@registerClass('RestartTipsViewController')
export class RestartTipsViewController extends BaseViewController<RestartTipsView> {
  private answer = CallType.Cancel;
  private call: ((answer: CallType) => void) | undefined;

  /**
   * Opens the window and returns the player's answer. Resolves to `Cancel` if the window closes without an answer.
   * `cupId` is the cup that would start.
   */
  ask(type: ShowType, cupId: string): Promise<CallType> {
    this.resolveAnswer();
    return new Promise((call) => {
      this.answer = CallType.Cancel;
      this.call = call;
      this.showView({ type, cupId }, () => {
        // Resolves at once if the window could not be opened.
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
