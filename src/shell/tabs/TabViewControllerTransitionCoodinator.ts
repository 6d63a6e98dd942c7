/*
 * Runs a page change between two tabs, either directly or hidden behind the curtain of the
 * animation controller. A caller passes a `Transition`, and its callbacks run in the order start,
 * change, complete. After a change that succeeded, the tab bar moves in or out to suit the new
 * page. The class has no state of its own and looks up the curtain and the tab controller at the
 * time of each call.
 */
import type { TabBarViewController } from '#common/tabs/TabBarViewController';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import type { BaseTabViewController } from './BaseTabViewController';

const BOARD_VIEW = 'BoardView';

/** Data of a page change. */
export interface Transition {
  readonly from: TabBarViewController | undefined;
  readonly to: TabBarViewController | undefined;
  /** Called before `transiteFn`. */
  readonly startFn?: () => void;
  /** Shows the new page. */
  readonly transiteFn?: () => Promise<void>;
  readonly completeFn?: () => void;
  readonly animating: boolean;
}

/** Changes pages, usually behind the transition. */
export class TabViewControllerTransitionCoodinator {
  static get tabViewController(): BaseTabViewController | undefined {
    return Entry.getManager('TabBarManager')?.currentTabViewController;
  }

  /**
   * The curtain needs both pages, `animating` and a curtain controller. If one of them is absent,
   * as when there is no previous page, the change runs uncovered.
   */
  static async transite(change: Transition): Promise<void> {
    const curtain = Entry.getController('AnimationViewController');
    const { from, to } = change;
    if (!from || !to || !change.animating || !curtain) {
      await TabViewControllerTransitionCoodinator.executeTransite(change);
      return;
    }
    curtain.setEmblem(to.viewName === BOARD_VIEW ? 'icon_board' : 'home');
    // Waits for the callback of the closing movement, so that the pages swap out of the player's
    // sight.
    await new Promise<void>((closed) => curtain.playCloseCurtainAnimation(closed));
    try {
      change.startFn?.();
      Logger.debug(`TabCurtainTransition from: ${from.viewName}, to: ${to.viewName}`);
      await change.transiteFn?.();
      TabViewControllerTransitionCoodinator.moveTabBar(to);
    } finally {
      // The transition must uncover the screen, even if the page change has failed.
      await new Promise<void>((opened) => curtain.playOpenCurtainAnimation(opened, 0.1));
      // The emblem goes back to 'home' after the opening has ended, so it does not change while
      // the curtain is still visible.
      curtain.setEmblem('home');
      change.completeFn?.();
    }
  }

  static async executeTransite({ to, startFn, transiteFn, completeFn }: Transition): Promise<void> {
    startFn?.();
    if (!transiteFn) return;
    try {
      await transiteFn();
      if (to) TabViewControllerTransitionCoodinator.moveTabBar(to);
    } finally {
      completeFn?.();
    }
  }

  private static moveTabBar(to: TabBarViewController): void {
    const tabs = TabViewControllerTransitionCoodinator.tabViewController;
    if (to.showTabBar) tabs?.bringTabBarToVision();
    else tabs?.getTabBarOutOfVision();
  }
}
