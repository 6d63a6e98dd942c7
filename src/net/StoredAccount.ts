import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { ports } from '#framework/ports';

/** Written twice, so that one damaged text does not cost the account. */
const STORAGE_KEYS = ['com.socket.account', 'com.socket.account.spare'];

export interface AccountKey {
  readonly uid: string;
  /** A credential. */
  readonly token: string;
}

/** Who plays on this device, kept apart from the save: a save that cannot be read comes back from the server. */
export const storedAccount = {
  read(): AccountKey | undefined {
    for (const place of STORAGE_KEYS) {
      const key = parse(PrefUtils.getString(place));
      if (key) return key;
    }
    return undefined;
  },

  write({ uid, token }: AccountKey): void {
    for (const place of STORAGE_KEYS) {
      try {
        PrefUtils.setString(place, JSON.stringify({ uid, token }));
      } catch (error) {
        Logger.warn('This device does not remember who plays; the save still does.', error);
      }
    }
  },

  /** A guest finds his way back to the account by this alone; some browsers keep nothing at all. */
  get isPersistent(): boolean {
    const { store } = ports;
    return STORAGE_KEYS.some((place) => parse(store.get(place) ?? '') !== undefined && (store.keeps?.(place) ?? true));
  },

  forget(): void {
    for (const place of STORAGE_KEYS) PrefUtils.clearData(place);
  },
};

function parse(text: string): AccountKey | undefined {
  try {
    const { uid, token } = JSON.parse(text || '{}') as Partial<Record<string, unknown>>;
    return typeof uid === 'string' && uid && typeof token === 'string' && token ? { uid, token } : undefined;
  } catch {
    return undefined;
  }
}
