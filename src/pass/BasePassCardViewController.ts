import { tellComingSoon } from '#activity/entrances/ActivityBtnData';
import { EventName } from '#framework/GameEnum';
import type { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { PassSales } from './PassSales';

/**
 * The rules of one pass, and the lasting owner of its screen: entrances, orders and the board talk to it. `registerPass`
 * makes one of each row of passes.ts; an event with rules of its own brings a subclass.
 */
export abstract class BasePassCardViewController<V extends BaseView = BaseView> extends PassSales<V> {
  /** Opens the pass for whoever taps its entrance, or tells why not. */
  enter(): void {
    if (!this.levelOK) TipsManager.instance?.show('activity_start_level', [this.targetLevel]);
    else if (this.activity?.isOnlineButNotOpen()) tellComingSoon();
    else this.showView();
  }

  /** The entrance shows what was claimed and reached meanwhile, without a show. */
  override viewWillDisappear(): void {
    this.dispatch(EventName.UP_PASSCARD_RES, {
      isNotShowAnimation: true,
      passCardId: this.passCardData.activityId,
    });
  }
}
