import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/**
 * Base class for windows about new daily tasks. `HasPopUp` is true if `popUp` was called since the start of the game.
 */
export abstract class MorningViewController<V extends BaseView> extends BaseViewController<V> {
  HasPopUp = false;

  popUp(): void {
    this.HasPopUp = true;
    this.showView();
  }
}
