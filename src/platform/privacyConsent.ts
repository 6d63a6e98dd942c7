import { PrefUtils } from '#framework/host/PrefUtils';
import { PlatformManager } from './PlatformManager';

/** Key of a stored value: true if the player has accepted the privacy policy in the window before the login. */
export const UserPrivacyPrefKey = 'agree_to_privacy';
/**
 * Key of a stored value: true if the player has ticked the box for the privacy policy before a login. The box is then
 * already ticked when the game starts.
 */
export const AGREED_KEY = 'arggered_privacy';

/**
 * True if the game asks the player to accept the privacy policy, and the player has not done so yet. `hasBox` is true if
 * the start screen has a box for this.
 */
export function isConsentMissing(hasBox: boolean): boolean {
  const { platform } = PlatformManager.instance;
  if (platform?.enablePrivacy()) return !PrefUtils.getBool(UserPrivacyPrefKey);
  return hasBox && platform?.enableMainPrivacy() === true && !PrefUtils.getBool(AGREED_KEY);
}
