import { BaseManager } from '#framework/BaseManager';
import { Entry } from '#framework/Entry';
import { SDKManager } from '#platform/SDKManager';

const isPlayable = (event: { readonly isPlayable: boolean } | undefined): boolean => event?.isPlayable ?? false;

/** The orders' own names for which live events take part in them: the events themselves know. */
export abstract class EventFlags extends BaseManager {
  get hasPay(): boolean {
    return SDKManager.Pay.hasPay;
  }

  get isMainPassCardValid(): boolean {
    return isPlayable(Entry.getController('MainPassCardViewController'));
  }

  get isLoverPassCardValid(): boolean {
    return isPlayable(Entry.getController('LoverPassCardViewController'));
  }

  get isChefPassCardValid(): boolean {
    return isPlayable(Entry.getController('ChefController'));
  }

  get isFansWardValid(): boolean {
    return isPlayable(Entry.getController('FansWarController'));
  }

  get isMidAtumValid(): boolean {
    return isPlayable(Entry.getController('MidAutumnController'));
  }

  get isCandyValid(): boolean {
    return isPlayable(Entry.getController('CandyController'));
  }

  get isYearEveValid(): boolean {
    return isPlayable(Entry.getController('YearsEveController'));
  }

  get isYuanXiaoValid(): boolean {
    return isPlayable(Entry.getController('YuanXiaoController'));
  }

  get isGoddessDayValid(): boolean {
    return isPlayable(Entry.getController('GoddessDayController'));
  }

  get isBingoDayValid(): boolean {
    return isPlayable(Entry.getController('BingoController'));
  }

  get isJigsawActivityValid(): boolean {
    return isPlayable(Entry.getController('JigsawController'));
  }

  get isButterflyActivityValid(): boolean {
    return isPlayable(Entry.getController('ButterFlyController'));
  }

  get isBalloonActivityValid(): boolean {
    return isPlayable(Entry.getController('BalloonController'));
  }

  get isDreamActivityValid(): boolean {
    return isPlayable(Entry.getController('DreamActivityController'));
  }

  get isWorkshopPassValid(): boolean {
    return this.hasPay && isPlayable(Entry.getController('WorkshopController'));
  }

  get isChristmasValid(): boolean {
    return isPlayable(Entry.getController('ChristmasController'));
  }

  get isGoldenPigValid(): boolean {
    return isPlayable(Entry.getController('GoldenPigController'));
  }

  get isChefExchangePowerValid(): boolean {
    return this.isChefPassCardValid && Entry.getController('ChefController')?.isParticipated === true;
  }

  /** It is also played where nothing is for sale, but not among the orders. */
  get isSpaceTravelValid(): boolean {
    return this.hasPay && isPlayable(Entry.getController('SpaceTravelController'));
  }

  get isFireflyActivityValid(): boolean {
    const event = Entry.getController('FireflyController');
    return isPlayable(event) && event?.canJoinMatch === true;
  }

  get isSummerPassValid(): boolean {
    return this.hasPay;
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
