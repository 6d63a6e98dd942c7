import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';

const KEY = 'com.save.device';

/** Returns the random name of this device. Each upload contains it, because a player can use several devices. */
export function deviceName(): string {
  const known = PrefUtils.getString(KEY);
  if (known) return known;
  const name = Math.random().toString(36).slice(2, 12);
  try {
    PrefUtils.setString(KEY, name);
  } catch (error) {
    Logger.warn('The name of this device could not be stored. The next start will create another one.', error);
  }
  return name;
}

/**
 * Tells whether this device has uploaded a save. A new save, which has version 0 and no device name, counts as "here".
 */
export function saveOriginOf(device: string | undefined, version: number): 'here' | 'elsewhere' | 'unknown' {
  if (!device) return version > 0 ? 'unknown' : 'here';
  return device === deviceName() ? 'here' : 'elsewhere';
}
