import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import type { PassCardData } from '#schema/pb';
import { TaskRewardType as Type } from '../TaskInterface';
import type { Payment } from './Payment';

interface Share {
  readonly count: number;
  readonly goodId: string;
  /** The order's cell in the world. */
  readonly from: Point;
  readonly payment: Payment;
}

/** Tells the entrance and the pass of an event, which let the points fly in. */
function announce({ count, payment }: Share, resourceType: ResourceType, passCardId = ''): void {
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

function addPoints(pass: PassCardData, { count }: Share): void {
  pass.exp = (pass.exp ?? 0) + count;
}

function payPass(
  share: Share,
  pass: PassCardData | undefined,
  resourceType: ResourceType,
  id = pass?.activityId,
): void {
  if (!pass) return;
  addPoints(pass, share);
  announce(share, resourceType, id);
}

/** What each live event takes of an order. */
export const eventShares: Readonly<Partial<Record<Type, (share: Share) => void>>> = {
  [Type.Cup]({ goodId, payment }) {
    const cups = Entry.getController('CupController')?.userCupData;
    const cup = cups?.getCupData(goodId);
    if (!cups || !cup) return;
    cup.isCupTaken = true;
    cups.resetTakenCupIds();
    payment.later(() => Entry.getController('GetCupViewController')?.showView({ cupId: goodId }));
  },
  [Type.Theme]({ goodId }) {
    Entry.getController('ThemeController')?.unlockBoardTheme(goodId);
  },
  [Type.CupPassValue](share) {
    const cupId = Entry.getController('CupController')?.userCupData?.curCupId ?? '';
    const passes = Entry.getController('SummerPasscardViewController');
    payPass(share, passes?.getPasscardDataByCupId(cupId), ResourceType.Rose, cupId);
  },
  [Type.ChefPassValue]: (share) =>
    payPass(share, Entry.getController('ChefPassCardViewController')?.passCardData, ResourceType.Rose),
  [Type.PetPassValue](share) {
    payPass(share, Entry.getController('PetPassCardViewController')?.passCardData, ResourceType.PetPassValue);
    Entry.getManager(EventManager)?.dispatchEvent(EventName.PET_LIMIT_TASK_COMPLETE);
  },
  [Type.PetScoreReduce]({ count }) {
    Entry.getController('PetPassCardController')?.onLimitTaskComplete(count);
  },
  [Type.HalloweenHammer](share) {
    const halloween = Entry.getController('HalloweenController');
    announce(share, ResourceType.Hammer, halloween?.halloweenData?.activityId);
  },
  [Type.WorkshopPassValue]: (share) =>
    payPass(share, Entry.getController('SpritePassCardViewController')?.passCardData, ResourceType.PetPassValue),
  [Type.ChristmasValue](share) {
    const christmas = Entry.getController('ChristmasController');
    if (!christmas) return;
    christmas.isFromTaskAddDick = true;
    christmas.addSnow(share.count);
    announce(share, ResourceType.IceDice, christmas.activity?.id.toString());
  },
  [Type.GoldenPigValue](share) {
    const pig = Entry.getController('GoldenPigController');
    const pass = Entry.getController('GoldenPigPassCardViewController')?.passCardData;
    if (pass) addPoints(pass, share);
    pig?.addResourceCount(share.count);
    announce(share, ResourceType.GoldenPig, pig?.activityData?.activityId);
  },
  [Type.LoverValue](share) {
    const lover = Entry.getController('ChapterActivityController');
    const pass = Entry.getController('LoverPassCardViewController')?.passCardData;
    if (pass) addPoints(pass, share);
    lover?.addResourceCount(share.count, share.from);
    announce(share, ResourceType.Lover_star, lover?.activity?.id.toString());
  },
};
