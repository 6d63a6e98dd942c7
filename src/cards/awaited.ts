import type { BaseViewController } from '#framework/views/BaseViewController';
import type { CardMatchData } from './records/CardMatchData';

/* Screens of the collection that are still to be written. */

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CardHistoryViewController: BaseViewController & {
      readonly historyMatchDatas: readonly CardMatchData[];
      showViewWithRequestData(): unknown;
    };
    /** The curtain before the wish. */
    CardAnimationViewController: BaseViewController & { openCurtainAnimation(done: () => void): void };
    CardDivinationViewController: BaseViewController;
  }
}
