import type { LiveEvent } from '#framework/awaited';
import { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { SDKManager } from '#platform/SDKManager';

const isOpen = ({ activity }: LiveEvent): boolean => activity?.isOpenCanPlay() ?? false;

/** Which live events take part in the orders now. Nearly all need something to be for sale. */
export abstract class EventFlags extends BaseManager {
  get hasPay(): boolean {
    return SDKManager.Pay.hasPay;
  }

  get isMainPassCardValid(): boolean {
    const event = Entry.getController('MainPassCardViewController');
    return this.hasPay && event?.levelOK === true && isOpen(event);
  }

  get isLoverPassCardValid(): boolean {
    const event = Entry.getController('LoverPassCardViewController');
    return this.hasPay && event?.levelOK === true && isOpen(event);
  }

  get isChefPassCardValid(): boolean {
    return this.hasPay && Entry.getController('ChefController')?.activityCanPlay() === true;
  }

  get isChefExchangePowerValid(): boolean {
    return this.isChefPassCardValid && Entry.getController('ChefController')?.isParticipated === true;
  }

  get isSpaceTravelValid(): boolean {
    const event = Entry.getController('SpaceTravelController');
    return this.hasPay && event?.levelCanPlay === true && isOpen(event);
  }

  get isFansWardValid(): boolean {
    return this.hasPay && Entry.getController('FansWarController')?.activityCanPlay() === true;
  }

  get isMidAtumValid(): boolean {
    const event = Entry.getController('MidAutumnController');
    return this.hasPay && event?.levelCanPlay === true && isOpen(event);
  }

  get isCandyValid(): boolean {
    return this.hasPay && Entry.getController('CandyController')?.canPlay() === true;
  }

  get isYearEveValid(): boolean {
    return this.hasPay && Entry.getController('YearsEveController')?.canPlay() === true;
  }

  get isYuanXiaoValid(): boolean {
    return this.hasPay && Entry.getController('YuanXiaoController')?.canPlay() === true;
  }

  get isGoddessDayValid(): boolean {
    return this.hasPay && Entry.getController('GoddessDayController')?.canPlay() === true;
  }

  get isBingoDayValid(): boolean {
    return this.hasPay && Entry.getController('BingoController')?.canPlay() === true;
  }

  get isJigsawActivityValid(): boolean {
    const event = Entry.getController('JigsawController');
    return this.hasPay && event?.levelOK === true && isOpen(event);
  }

  get isButterflyActivityValid(): boolean {
    return this.hasPay && Entry.getController('ButterFlyController')?.isActivityOpen === true;
  }

  get isBalloonActivityValid(): boolean {
    return this.hasPay && Entry.getController('BalloonController')?.isActivityOpen === true;
  }

  get isFireflyActivityValid(): boolean {
    const event = Entry.getController('FireflyController');
    return this.hasPay && event?.isActivityValid() === true && event.canJoinMatch;
  }

  get isDreamActivityValid(): boolean {
    return Entry.getController('DreamActivityController')?.inActivity === true;
  }

  get isSummerPassValid(): boolean {
    return this.hasPay;
  }

  get isWorkshopPassValid(): boolean {
    return this.hasPay && Entry.getController('WorkshopController')?.inActivity() === true;
  }

  get isChristmasValid(): boolean {
    return this.hasPay && Entry.getController('ChristmasController')?.inActivity() === true;
  }

  get isGoldenPigValid(): boolean {
    return this.hasPay && Entry.getController('GoldenPigController')?.isCanPlay() === true;
  }

  /** The workshop's timed orders are open. */
  get inWorkshopLoopTask(): boolean {
    return Entry.getController('WorkshopController')?.inLoopTaskTime() === true;
  }

  /** The chef's timed orders are open. */
  get inChefLoopTask(): boolean {
    return Entry.getController('ChefController')?.inLoopTaskTime() === true;
  }
}
