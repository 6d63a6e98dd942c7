import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { TaskRewardType as Type } from '../TaskInterface';
import type { Payment } from './Payment';

interface PassCardData {
  exp: number;
  readonly activityId: string;
}

interface Cups {
  readonly userCupData?: {
    readonly curCupId: string;
    getCupData(cupId: string): { isCupTaken: boolean } | undefined;
    resetTakenCupIds(): void;
  };
}

interface Share {
  readonly count: number;
  readonly goodId: string;
  /** The order's cell in the world. */
  readonly from: Point;
  readonly payment: Payment;
}

const find = <T extends object>(controller: string): T | undefined => Entry.getController<T>(controller);
const passOf = (controller: string) => find<{ passCardData?: PassCardData }>(controller)?.passCardData;

/** Tells the entrance and the pass of an event, which let the points fly in. */
function announce({ count, payment }: Share, resourceType: ResourceType, passCardId: string | undefined): void {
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

function payPass(
  share: Share,
  pass: PassCardData | undefined,
  resourceType: ResourceType,
  id = pass?.activityId,
): void {
  if (!pass) return;
  pass.exp += share.count;
  announce(share, resourceType, id);
}

/** What each live event takes of an order. */
export const eventShares: Readonly<Partial<Record<Type, (share: Share) => void>>> = {
  [Type.Cup]({ goodId, payment }) {
    const cups = find<Cups>('CupController')?.userCupData;
    const cup = cups?.getCupData(goodId);
    if (!cups || !cup) return;
    cup.isCupTaken = true;
    cups.resetTakenCupIds();
    payment.later(() => find<{ showView(arg: object): void }>('GetCupViewController')?.showView({ cupId: goodId }));
  },
  [Type.Theme]({ goodId }) {
    find<{ unlockBoardTheme(id: string): void }>('ThemeController')?.unlockBoardTheme(goodId);
  },
  [Type.CupPassValue](share) {
    const cupId = find<Cups>('CupController')?.userCupData?.curCupId ?? '';
    const passes = find<{ getPasscardDataByCupId(id: string): PassCardData | undefined }>(
      'SummerPasscardViewController',
    );
    payPass(share, passes?.getPasscardDataByCupId(cupId), ResourceType.Rose, cupId);
  },
  [Type.ChefPassValue]: (share) => payPass(share, passOf('ChefPassCardViewController'), ResourceType.Rose),
  [Type.PetPassValue](share) {
    payPass(share, passOf('PetPassCardViewController'), ResourceType.PetPassValue);
    Entry.getManager(EventManager)?.dispatchEvent(EventName.PET_LIMIT_TASK_COMPLETE);
  },
  [Type.PetScoreReduce]({ count }) {
    find<{ onLimitTaskComplete(points: number): void }>('PetPassCardController')?.onLimitTaskComplete(count);
  },
  [Type.HalloweenHammer](share) {
    const halloween = find<{ halloweenData?: { activityId: string } }>('HalloweenController');
    announce(share, ResourceType.Hammer, halloween?.halloweenData?.activityId);
  },
  [Type.WorkshopPassValue]: (share) =>
    payPass(share, passOf('SpritePassCardViewController'), ResourceType.PetPassValue),
  [Type.ChristmasValue](share) {
    const christmas = find<{
      isFromTaskAddDick: boolean;
      readonly activity?: { id: string };
      addSnow(count: number): void;
    }>('ChristmasController');
    if (!christmas) return;
    christmas.isFromTaskAddDick = true;
    christmas.addSnow(share.count);
    announce(share, ResourceType.IceDice, christmas.activity?.id);
  },
  [Type.GoldenPigValue](share) {
    const pig = find<{ readonly activityData?: { activityId: string }; addResourceCount(count: number): void }>(
      'GoldenPigController',
    );
    const pass = passOf('GoldenPigPassCardViewController');
    if (pass) pass.exp += share.count;
    pig?.addResourceCount(share.count);
    announce(share, ResourceType.GoldenPig, pig?.activityData?.activityId);
  },
  [Type.LoverValue](share) {
    const lover = find<{ readonly activity?: { id: string }; addResourceCount(count: number, from: Point): void }>(
      'ChapterActivityController',
    );
    const pass = passOf('LoverPassCardViewController');
    if (pass) pass.exp += share.count;
    lover?.addResourceCount(share.count, share.from);
    announce(share, ResourceType.Lover_star, lover?.activity?.id);
  },
};
