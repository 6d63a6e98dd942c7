import { BaseManager } from '#framework/BaseManager';
import { SDKManager } from '#platform/SDKManager';
import { answers, isPlayable } from './liveEvent';

/** Which live events take part in the orders now. Nearly all need something to be for sale. */
export abstract class EventFlags extends BaseManager {
  get hasPay(): boolean {
    return SDKManager.Pay.hasPay;
  }

  get isMainPassCardValid(): boolean {
    return this.hasPay && isPlayable('MainPassCardViewController', 'levelOK');
  }

  get isLoverPassCardValid(): boolean {
    return this.hasPay && isPlayable('LoverPassCardViewController', 'levelOK');
  }

  get isChefPassCardValid(): boolean {
    return this.hasPay && answers('ChefController', 'activityCanPlay');
  }

  get isChefExchangePowerValid(): boolean {
    return this.isChefPassCardValid && answers('ChefController', 'isParticipated');
  }

  get isSpaceTravelValid(): boolean {
    return this.hasPay && isPlayable('SpaceTravelController', 'levelCanPlay');
  }

  get isFansWardValid(): boolean {
    return this.hasPay && isPlayable('FansWarController', 'levelCanPlay');
  }

  get isMidAtumValid(): boolean {
    return this.hasPay && isPlayable('MidAutumnController', 'levelCanPlay');
  }

  get isCandyValid(): boolean {
    return this.hasPay && isPlayable('CandyController', 'canPlay');
  }

  get isGameStoneValid(): boolean {
    return this.hasPay && isPlayable('GameStoneController', 'canPlay');
  }

  get isYearEveValid(): boolean {
    return this.hasPay && isPlayable('YearsEveController', 'canPlay');
  }

  get isYuanXiaoValid(): boolean {
    return this.hasPay && isPlayable('YuanXiaoController', 'canPlay');
  }

  get isGoddessDayValid(): boolean {
    return this.hasPay && isPlayable('GoddessDayController', 'canPlay');
  }

  get isBingoDayValid(): boolean {
    return this.hasPay && isPlayable('BingoController', 'canPlay');
  }

  get isJigsawActivityValid(): boolean {
    return this.hasPay && isPlayable('JigsawController', 'levelOK');
  }

  get isButterflyActivityValid(): boolean {
    return this.hasPay && answers('ButterFlyController', 'isActivityOpen');
  }

  get isBalloonActivityValid(): boolean {
    return this.hasPay && answers('BalloonController', 'isActivityOpen');
  }

  get isFireflyActivityValid(): boolean {
    return (
      this.hasPay && answers('FireflyController', 'isActivityValid') && answers('FireflyController', 'canJoinMatch')
    );
  }

  get isDreamActivityValid(): boolean {
    return answers('DreamActivityController', 'inActivity');
  }

  get isSummerPassValid(): boolean {
    return this.hasPay;
  }

  get isWorkshopPassValid(): boolean {
    return this.hasPay && answers('WorkshopController', 'inActivity');
  }

  get isChristmasValid(): boolean {
    return this.hasPay && answers('ChristmasController', 'inActivity');
  }

  get isGoldenPigValid(): boolean {
    return this.hasPay && answers('GoldenPigController', 'isCanPlay');
  }

  /** The workshop's timed orders are open. */
  get inWorkshopLoopTask(): boolean {
    return answers('WorkshopController', 'inLoopTaskTime');
  }

  /** The chef's timed orders are open. */
  get inChefLoopTask(): boolean {
    return answers('ChefController', 'inLoopTaskTime');
  }
}
