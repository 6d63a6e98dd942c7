import type { BaseViewController } from '#framework/views/BaseViewController';

/* What the shell asks of features that are still to be written. */

/** A page whose tab is explained to the player once. */
interface TabWithGuide extends BaseViewController {
  /** True when the guide starts. */
  tryStartUnlockGuide(): boolean;
}

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CupListViewController: TabWithGuide;
  }
}
