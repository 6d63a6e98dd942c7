/*
 * Gives live events their part of a completed order. Changes to an event's data are made at once,
 * while animations wait in `payment.later` until the payment is shown. `payPass` does both for a
 * pass, and `announce` does only the second. Controllers are looked up on every call, and a
 * missing one skips its step without an error.
 */
import type { Point } from '#engine/math';
import type { Controllers } from '#framework/Controllers';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { TaskRewardType as Type } from '../TaskInterface';
import type { Payment } from './Payment';

type Pass = Controllers['ChefPassCardViewController'];

interface Share {
  readonly count: number;
  readonly goodId: string;
  /** The order's cell in the world. */
  readonly from: Point;
  readonly payment: Payment;
}

/** Tells the entrance of an event, which lets the points fly in. */
function announce({ count, payment }: Share, resourceType: ResourceType, passCardId = ''): void {
  // Nothing is added to the event's data here, which is why `ChristmasValue` calls `addSnow`
  // before it.
  payment.later((animationPoint) =>
    Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_PASSCARD_RES, {
      resourceType,
      addValue: count,
      isNotShowAnimation: false,
      isRealNumber: false,
      animationPoint,
      passCardId,
    }),
  );
}

/** The points lie in the pass at once, and fly in when the player sees what the order pays. */
function payPass({ count, payment }: Share, pass: Pass | undefined): void {
  // Adding does not wait for the animation, so the points count even if the payment is never
  // shown.
  pass?.addPoints(count);
  payment.later((from) => pass?.announce(count, from));
}

/** What each live event takes of an order. */
export const eventShares: Readonly<Partial<Record<Type, (share: Share) => void>>> = {
  [Type.Cup]({ goodId, payment }) {
    const cup = Entry.getController('CupController')?.userCupData?.getCupData(goodId);
    // An id without cup data, or a missing controller, ends here, so that no window opens for it.
    if (!cup) return;
    cup.isCupTaken = true;
    payment.later(() => Entry.getController('GetCupViewController')?.showView({ cupId: goodId }));
  },
  [Type.Theme]({ goodId }) {
    Entry.getController('ThemeController')?.unlockBoardTheme(goodId);
  },
  [Type.CupPassValue]: (share) => payPass(share, Entry.getController('SummerPasscardViewController')),
  [Type.ChefPassValue]: (share) => payPass(share, Entry.getController('ChefPassCardViewController')),
  [Type.PetPassValue](share) {
    payPass(share, Entry.getController('PetPassCardViewController'));
    // Sent at once, not with the animation, and also when the pass controller is missing.
    Entry.getManager(EventManager)?.dispatchEvent(EventName.PET_LIMIT_TASK_COMPLETE);
  },
  [Type.PetScoreReduce]({ count }) {
    Entry.getController('PetPassCardController')?.onLimitTaskComplete(count);
  },
  [Type.HalloweenHammer](share) {
    const halloween = Entry.getController('HalloweenController');
    announce(share, ResourceType.Hammer, halloween?.halloweenData?.activityId);
  },
  [Type.WorkshopPassValue]: (share) => payPass(share, Entry.getController('SpritePassCardViewController')),
  [Type.ChristmasValue](share) {
    const christmas = Entry.getController('ChristmasController');
    if (!christmas) return;
    // Set before `addSnow`, so that code which runs during that call already sees it.
    christmas.isFromTaskAddDick = true;
    christmas.addSnow(share.count);
    announce(share, ResourceType.IceDice, christmas.activity?.id.toString());
  },
  [Type.GoldenPigValue](share) {
    // The same count goes to two places: with a count of 5, 5 are added here and 5 to the pass.
    Entry.getController('GoldenPigController')?.addResourceCount(share.count);
    payPass(share, Entry.getController('GoldenPigPassCardViewController'));
  },
  [Type.LoverValue](share) {
    Entry.getController('ChapterActivityController')?.addResourceCount(share.count, share.from);
    payPass(share, Entry.getController('LoverPassCardViewController'));
  },
};
