import type { BaseViewController } from '#framework/views/BaseViewController';

/* What the frame of live events asks of features above it, each as its own feature defines it. */

interface Fund {
  isCanShow(): boolean;
  /** The lowest reward that is reached and not taken, or -1. */
  getMinUnGetIndex(): number;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    LifelongFundViewController: Fund & BaseViewController;
    GrowthFundViewController: Fund & BaseViewController;
    VipRewardViewController: BaseViewController;
    MarketViewController: { marketIsOpen(): boolean };
  }
}
