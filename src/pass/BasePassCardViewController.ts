import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import type { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import type { EventShare } from '#tasks/payout/orderShares';
import type { Gain, GainLook } from './entrance/Gain';
import { PassSales } from './PassSales';

/**
 * The rules of one pass, and the lasting owner of its screen: events, entrances, orders and the board talk to it. There is
 * one for each row of content/passes.json, also while the code of its event is not.
 */
export abstract class BasePassCardViewController<V extends BaseView = BaseView> extends PassSales<V> {
  /** Opens the pass for whoever taps its entrance, or tells why not. */
  enter(): void {
    if (!this.levelOK) TipsManager.instance?.show('activity_start_level', [this.targetLevel]);
    else if (this.activity?.isOnlineButNotOpen()) showComingSoon();
    else this.showView();
  }

  /**
   * Points for the player, who sees them fly from a place in the world to the pass's cell; a new level follows when they
   * have arrived. Also after play, as long as the run shows.
   */
  earn(points: number, from: Point, look: GainLook = {}): void {
    this.addPoints(points);
    PlayerManager.sync();
    this.announce(points, from, look);
  }

  /** Points that an order pays: they lie in the pass at once, and fly in when the player sees what he gets. */
  takeShare({ count, payment }: EventShare): void {
    this.addPoints(count);
    payment.showLater((from) => this.announce(count, from));
  }

  /** The first half of `earn`, for whoever shows the points later; he has the save kept. */
  addPoints(points: number): void {
    const record = this.passCardData;
    record.exp = (record.exp ?? 0) + points;
  }

  /** The second half. */
  announce(addValue: number, animationPoint: Point, { special, ...look }: GainLook = {}): void {
    const gain: Gain = {
      ...look,
      resourceType: this.pass.resource ?? ResourceType.Rose,
      addValue,
      isNotShowAnimation: false,
      isRealNumber: false,
      animationPoint,
      passCardId: this.pointsId,
      butterFlyType: special ? 1 : 0,
    };
    dispatch(EventName.UP_PASSCARD_RES, gain);
  }

  /** The entrance shows what was claimed and reached meanwhile, without a show. */
  override viewWillDisappear(): void {
    dispatch(EventName.UP_PASSCARD_RES, { isNotShowAnimation: true, passCardId: this.pointsId });
  }
}
