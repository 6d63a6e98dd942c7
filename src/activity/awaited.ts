import type { BaseViewController } from '#framework/views/BaseViewController';

/* What the frame of live events asks of features above it, each as its own feature defines it. */

interface Fund {
  isCanShow(): boolean;
  /** The lowest reward that is reached and not taken, or -1. */
  getMinUnGetIndex(): number;
}

interface TimedOrders {
  /** Its orders run against the clock on the board in front: nothing may open. */
  cantPopup(): boolean;
}

/** A page whose tab is explained to the player once. */
interface TabWithGuide {
  /** True when the guide starts. */
  tryStartUnlockGuide(): boolean;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    LifelongFundViewController: Fund & BaseViewController;
    GrowthFundViewController: Fund & BaseViewController;
    WorkshopController: TimedOrders;
    ChefController: TimedOrders;
    CardViewController: TabWithGuide;
    CupListViewController: TabWithGuide;
    TabRankViewController: TabWithGuide;
    SubscribeViewController: { tryShowView(kinds: readonly string[]): void };
    MarketViewController: { marketIsOpen(): boolean };
  }
}
