import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { PowerTypeList } from '#framework/constants/ResourceDefine';
import { TickManager, TickTokSecond } from '#framework/time/TickManager';
import { PlayerManager } from './PlayerManager';

/**
 * Checks once per second whether energy must be restored. At the start, this also counts the time in which the game was
 * closed.
 */
@controller('PowerController')
export class PowerController extends BaseController {
  override onGameStart(): void {
    this.countPower();
    TickManager.registerTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  override onDestroy(): void {
    TickManager.unregisterTickTokListener(TickTokSecond.S, this.onTick, this);
  }

  onTick(): void {
    this.countPower();
  }

  countPower(): void {
    const resources = PlayerManager.instance?.userResData;
    for (const type of PowerTypeList) resources?.getPowerRecoverData(type).countPower();
  }
}
