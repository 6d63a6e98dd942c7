import type { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';

/** A window for mornings with new tasks, which opens by itself once after a start of the game. */
export abstract class MorningViewController<V extends BaseView> extends BaseViewController<V> {
  HasPopUp = false;

  popUp(): void {
    this.HasPopUp = true;
    this.showView();
  }
}
