import { UserType } from '#framework/constants/GameEnum';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';

/** The account is stored twice, under both keys, in case one copy is damaged. */
const STORAGE_KEYS = ['com.socket.account', 'com.socket.account.spare'];

export interface AccountKey {
  readonly uid: string;
  /** Secret. Never log or show it. */
  readonly token: string;
  readonly userType: UserType;
}

/**
 * The player's account on this device. It is stored separately from the save: if the local save is damaged, the player
 * can still log in and get the server save.
 */
export const storedAccount = {
  read(): AccountKey | undefined {
    for (const storageKey of STORAGE_KEYS) {
      const account = parse(PrefUtils.getString(storageKey));
      if (account) return account;
    }
    return undefined;
  },

  write(account: AccountKey): void {
    for (const storageKey of STORAGE_KEYS) writeAccount(storageKey, account);
  },

  /** True if the stored account still exists after a restart of the game. */
  get isPersistent(): boolean {
    const { store } = ports;
    return STORAGE_KEYS.some(
      (storageKey) => parse(store.get(storageKey) ?? '') !== undefined && (store.hasStored?.(storageKey) ?? true),
    );
  },
};

function writeAccount(storageKey: string, { uid, token, userType }: AccountKey): void {
  try {
    PrefUtils.setString(storageKey, JSON.stringify({ uid, token, userType }));
  } catch (error) {
    Logger.warn('The account could not be stored separately. It is still in the save.', error);
  }
}

function parse(text: string): AccountKey | undefined {
  try {
    const { uid, token, userType } = JSON.parse(text || '{}') as Partial<Record<string, unknown>>;
    if (typeof uid !== 'string' || !uid || typeof token !== 'string' || !token) return undefined;
    return { uid, token, userType: Number(userType) || UserType.Unknown };
  } catch {
    return undefined;
  }
}
