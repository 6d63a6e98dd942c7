import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';

const SECONDS_PER_DAY = 86_400;

/** Decides when the dragon pack is offered: from the last day of play on. */
@controller('DragonLuckyGiftController')
export class DragonLuckyGiftController extends BaseController {
  isShowingGift(): boolean {
    const run = Entry.getController('YearsEveController')?.activity;
    return run !== undefined && run.intervalToClose() < SECONDS_PER_DAY;
  }
}
