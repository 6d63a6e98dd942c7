import { opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/** The part of the tab view that its pages use. */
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
  /** Called when this page is covered, hidden or closed. */
  abstract onResign(): void;

  /** True if the tab bar is visible on this page. */
  get showTabBar(): boolean {
    return true;
  }

  /** Called when the change to this page has ended. */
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
