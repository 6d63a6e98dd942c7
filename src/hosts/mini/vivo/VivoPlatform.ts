/*
 * Adapts the shared quick-game platform to vivo: it reports the platform types, passes vibration,
 * copying and exit on to the runtime, and turns automatic login off.
 */
import { registerClass } from '#framework/classes/registry';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { VibrateType } from '#platform/PlatformBase';
import { EnPlatform } from '#schema/pb';
import { QuickGamePlatform } from '../QuickGamePlatform';

@registerClass('VivoPlatform')
export class VivoPlatform extends QuickGamePlatform {
  platformType(): PLATFORM_TYPE {
    return PLATFORM_TYPE.MiniVivo;
  }

  pbPlatformType(): EnPlatform {
    return EnPlatform.PLATFORM_VIVO_MINI;
  }

  onVibrate(type: VibrateType): void {
    // Only `Medium` gives the long vibration, and other types give the short one. Nothing happens
    // if the runtime lacks the function.
    if (type === VibrateType.Medium) this.runtime.vibrateLong?.();
    else this.runtime.vibrateShort?.();
  }

  override copyToClipboard(text: string): Promise<boolean> {
    return this.copyText({ text });
  }

  protected override exit(): void {
    this.runtime.exitApplication?.();
  }

  override enableAutoLogin(): boolean {
    return false;
  }
}
