/*
 * Loads pictures for a window of QR codes and controls the red dot that leads VIP players to it.
 * The dot's condition is registered when the module loads and shares one flag with the controller:
 * the dot is due while a VIP player's hasShowRedDot is unset, and the window sets the flag when it
 * has appeared. For other players the flag stays untouched, so the dot can still become due once
 * they are VIP.
 */
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { PlayerManager } from '#data/PlayerManager';
import type { SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { CachedPicture } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { WxShareView } from './WxShareView';

/**
 * Looked up anew on each call, because PlayerManager.instance can still be missing when the module
 * loads.
 */
const vipRecord = () => PlayerManager.instance?.userData.playerData.vipUserData;

/** Shows QR codes for the players' group chat, the support for VIP players, and the game's official account. */
@registerClass('WxShareViewController')
export class WxShareViewController extends BaseViewController<WxShareView> {
  get isVip(): boolean {
    return vipRecord()?.isVip ?? false;
  }

  /** Downloads a picture to the device and loads it. The caller must release it. */
  async cacheRemoteImage({ url, path }: CachedPicture): Promise<SpriteFrame> {
    if (!(await PlatformManager.instance.platform?.downloadFile(url, path))) {
      throw PromiseError.errorWith(`"${url}" could not be downloaded.`);
    }
    return (await engine.assets.loadPicture(path)).addRef();
  }

  override viewDidAppear(): void {
    const record = vipRecord();
    if (!record?.isVip) return;
    // Must precede the refresh, because the dot's condition reads this flag.
    record.hasShowRedDot = true;
    refreshRedDots(RedDotType.VipUser);
  }
}

RedDotManager.setCondition(RedDotType.VipUser, () => {
  const record = vipRecord();
  return record?.isVip === true && !record.hasShowRedDot;
});
