/*
 * Identifies OPPO to the game and in the protocol schema, and inherits the other behaviour from
 * the shared quick-game platform. Vibration requests do nothing.
 */
import { registerClass } from '#framework/classes/registry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { EnPlatform } from '#schema/pb';
import { QuickGamePlatform } from '../QuickGamePlatform';

@registerClass('OppoPlatform')
export class OppoPlatform extends QuickGamePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.OPPO_MINI;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_OPPO_MINI;
  }

  onVibrate(): void {}
}
