import { registerClass } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { GetCupView } from './GetCupView';

export interface WonCup {
  readonly cupId: string;
  readonly call?: () => void;
}

/** Celebrates a trophy, and carries it into the cabinet. */
@registerClass('GetCupViewController')
export class GetCupViewController extends BaseViewController<GetCupView> {
  /** Of the cabinet: the trophy has arrived, or never will. */
  showEndCall: (() => void) | undefined;

  /** Once, however the celebration ends. */
  end(): void {
    const { showEndCall } = this;
    this.showEndCall = undefined;
    showEndCall?.();
  }

  override viewDidDisappear(): void {
    this.end();
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GetCupViewController: GetCupViewController;
  }
}
