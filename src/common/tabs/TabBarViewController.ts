import { opacityOf } from '#engine/components/Opacity';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/** The tab view as its pages see it. */
export interface TabPages {
  /** Back to the page below the one on top. */
  popFocusViewController(): void;
}

/** A page of a tab: the room, the board, the cards, the ranks. Only its tab view shows and hides it. */
export abstract class TabBarViewController<V extends BaseView = BaseView> extends BaseViewController<V> {
  tabViewController: TabPages | undefined;
  isFocused = false;

  /** It has come to the top. */
  abstract onFocus(): void;
  /** Something covers it. */
  abstract onResign(): void;

  /** The tab bar stands under this page. */
  get showTabBar(): boolean {
    return true;
  }

  /** The change to this page has ended. */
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

  /** Lets the page fade away; `hide` puts it to sleep afterwards. */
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
