import { EventName } from '#framework/GameEnum';
import type { BaseView } from '#framework/views/BaseView';
import { PassSales } from './PassSales';

/**
 * The rules of one pass, and the lasting owner of its screen: entrances, orders and the board talk to it. `registerPass`
 * makes one of each row of passes.ts; an event with rules of its own brings a subclass.
 */
export abstract class BasePassCardViewController<V extends BaseView = BaseView> extends PassSales<V> {
  /** The entrance shows what was claimed and reached meanwhile, without a show. */
  override viewWillDisappear(): void {
    this.dispatch(EventName.UP_PASSCARD_RES, {
      isNotShowAnimation: true,
      passCardId: this.passCardData.activityId,
    });
  }
}
