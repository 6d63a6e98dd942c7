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

/** A save of another device; one without a name is of before devices had names. */
export const isFromElsewhere = (device: string | undefined): boolean => Boolean(device) && device !== deviceName();
