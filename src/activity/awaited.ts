import type { BaseViewController } from '#framework/views/BaseViewController';

/* What the frame of live events asks of features above it, each as its own feature defines it. */

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    MarketViewController: BaseViewController & {
      marketIsOpen(): boolean;
      /** The opening of this run has been announced. */
      isMarketOnline: boolean;
      /** Seconds. */
      getEndShowTime(): number;
    };
    CircleTaskController: {
      /** Notes the day of this login, before the new day begins. */
      handleGameClubCache(): void;
    };
  }
}
