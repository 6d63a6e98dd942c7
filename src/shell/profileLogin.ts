import { PlayerManager } from '#data/PlayerManager';
import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';

const PROFILE_PLATFORMS: readonly (PLATFORM_TYPE | undefined)[] = [PLATFORM_TYPE.MiniWechat, PLATFORM_TYPE.QQ];

/** True if the platform can provide the player's name and picture and has not done so yet. */
export const canAskForProfile = (): boolean =>
  PROFILE_PLATFORMS.includes(PlatformManager.instance.platform?.platformType()) &&
  !PlayerManager.instance?.userData.playerData.isWechatLogined;

/** Asks for the player's name and picture, with a button of the platform above `place`. Resolves to true on success. */
export async function askForProfile(place: Node): Promise<boolean> {
  const { platform } = PlatformManager.instance;
  try {
    const profile = await platform?.login(place);
    const authorize = Entry.getController('AuthorizeViewController');
    if (!profile || !authorize) return false;
    await authorize.loginAtServer({ isSuccess: true, ...profile });
    return true;
  } catch (error) {
    Logger.info('The login with the profile of the platform has failed or was refused.', error);
    platform?.cleanLogin();
    return false;
  }
}
