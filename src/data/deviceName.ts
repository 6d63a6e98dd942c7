import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';

const KEY = 'com.save.device';

/** A random name of this device: each save tells who has written it, since several may play on one account. */
export function deviceName(): string {
  const known = PrefUtils.getString(KEY);
  if (known) return known;
  const name = Math.random().toString(36).slice(2, 12);
  try {
    PrefUtils.setString(KEY, name);
  } catch (error) {
    Logger.warn('This device keeps no name; the next start gives it another one.', error);
  }
  return name;
}

/** Where a save was played last. One that nobody has played yet is of whoever comes first. */
export function saveOriginOf(device: string | undefined, version: number): 'here' | 'elsewhere' | 'unknown' {
  if (!device) return version > 0 ? 'unknown' : 'here';
  return device === deviceName() ? 'here' : 'elsewhere';
}
