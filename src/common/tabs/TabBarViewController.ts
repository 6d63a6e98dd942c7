import { opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/** The part of the tab view's controller that `TabBarViewController` uses. */
export interface TabPages {
  /** Returns to the page below the current one. */
  popFocusViewController(): void;
}

/**
 * A page of a tab, such as the room, the board, the cards or the rankings. The tab view shows and hides it, so don't
 * call `showView` or `hideView`.
 */
export abstract class TabBarViewController<V extends BaseView = BaseView> extends BaseViewController<V> {
  tabViewController: TabPages | undefined;
  isFocused = false;

  /** Called when this page becomes the top page or is shown again. */
  abstract onFocus(): void;
  /**
   * Called when this page is hidden or closed, and when a view above it pauses it, such as the store. Most windows
   * don't pause it.
   */
  abstract onResign(): void;

  /** True if the tab bar appears when the game changes to this page. If false, the tab bar disappears. */
  get showTabBar(): boolean {
    return true;
  }

  /** Called after `onFocus`, when the tab view has finished showing this page. */
  onTabBarTransiteFocus(): void {}

  focus(): void {
    this.isFocused = true;
    this.onFocus();
  }

  resign(): void {
    this.isFocused = false;
    this.onResign();
  }

  pop(): void {
    this.tabViewController?.popFocusViewController();
  }

  /** Fades the page out. With `hide`, its node is deactivated afterwards. */
  fadeOut(hide = true): void {
    const node = this.view?.node;
    if (!node?.isValid) return;
    const opacity = opacityOf(node);
    engine.tweens.stopAllByTarget(opacity);
    tween(opacity)
      .to(0.25, { opacity: 0 })
      .call(() => {
        if (!hide) return;
        opacity.opacity = 255;
        node.active = false;
      })
      .start();
  }

  override showView(): void {
    throw new Error('-showView should not be called.');
  }

  override hideView(): void {
    throw new Error('-hideView should not be called.');
  }
}
