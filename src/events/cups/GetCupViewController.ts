import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GetCupView } from './GetCupView';

export interface WonCup {
  readonly cupId: string;
  readonly call?: () => void;
}

/** Celebrates a new trophy, and moves it into the cabinet with the player's trophies. */
@registerClass('GetCupViewController')
export class GetCupViewController extends BaseViewController<GetCupView> {
  /** Called once when the celebration ends, normally because the trophy has reached the cabinet. */
  showEndCall: (() => void) | undefined;

  /** Calls `showEndCall`, unless this was already done. */
  end(): void {
    const { showEndCall } = this;
    this.showEndCall = undefined;
    showEndCall?.();
  }

  override viewDidDisappear(): void {
    this.end();
  }
}
