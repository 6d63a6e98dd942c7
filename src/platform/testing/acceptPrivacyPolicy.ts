/**
 * Stores that the player has accepted the privacy policy. Call it before `WorkManager.initSDK`, so that analytics and ads
 * start at once.
 */
export async function acceptPrivacyPolicy(): Promise<void> {
  // Imported here, because tests load the game's modules again for each page.
  const { PrefUtils } = await import('#framework/host/PrefUtils');
  const { AGREED_KEY, UserPrivacyPrefKey } = await import('../privacyConsent');
  for (const key of [AGREED_KEY, UserPrivacyPrefKey]) PrefUtils.setBool(key, true);
}
