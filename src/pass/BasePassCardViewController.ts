import { showComingSoon } from '#activity/entrances/ActivityBtnData';
import { PlayerManager } from '#data/PlayerManager';
import type { Point } from '#engine/math';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { dispatch } from '#framework/hooks/EventManager';
import type { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import type { EventShare } from '#tasks/payout/orderShares';
import type { Gain, GainLook } from './entrance/Gain';
import { PassSales } from './PassSales';

/** Logic of one pass, and controller of its page. It exists even while the code of the event is not loaded. */
export abstract class BasePassCardViewController<V extends BaseView = BaseView> extends PassSales<V> {
  /** Opens the page when the player taps the entrance. If it can't open yet, says why. */
  enter(): void {
    if (!this.levelOK) TipsManager.instance?.show('activity_start_level', [this.targetLevel]);
    else if (this.activity?.isOnlineButNotOpen()) showComingSoon();
    else this.showView();
  }

  /**
   * Adds and saves points, and lets the order bar animate them from the world position `from`. Does not update the
   * reached levels.
   */
  earn(points: number, from: Point, look: GainLook = {}): void {
    this.addPoints(points);
    PlayerManager.sync();
    this.announce(points, from, look);
  }

  /** Adds the points that an order gives. They are animated together with the order's other rewards. */
  addOrderPoints({ count, payout }: EventShare): void {
    this.addPoints(count);
    payout.showLater((from) => this.announce(count, from));
  }

  /** Adds points without an animation. The caller must save, and can call `announce` later. */
  addPoints(points: number): void {
    const record = this.passCardData;
    record.exp = (record.exp ?? 0) + points;
  }

  /** Lets the order bar animate added points. */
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

  /** Updates the cell of the pass in the order bar without an animation. */
  override viewWillDisappear(): void {
    dispatch(EventName.UP_PASSCARD_RES, { isNotShowAnimation: true, passCardId: this.pointsId });
  }
}
