import type { SaveParts } from '../save/saveParts';
import { type Account, noRecords } from './Account';

/** Returns the text of an account's file. Parts of the save are in Base64. */
export function accountText(account: Account): string {
  return JSON.stringify(account, (_, value: unknown) => {
    if (!(value instanceof Map)) return value;
    return Object.fromEntries(
      [...(value as SaveParts)].map(([number, bytes]) => [number, Buffer.from(bytes).toString('base64')]),
    );
  });
}

/**
 * Reads an account from its file. Missing records of newer features get their initial values. Throws if the text is not
 * this account.
 */
export function readAccount(uid: string, text: string): Account {
  const account = JSON.parse(text, (key, value: unknown) => {
    if (key !== 'parts' && key !== 'before') return value;
    const texts = Object.entries(value as Record<string, string>);
    return new Map(texts.map(([number, base64]) => [Number(number), new Uint8Array(Buffer.from(base64, 'base64'))]));
  }) as Partial<Account> | null;
  const { token, save } = account ?? {};
  if (account?.uid !== uid || !token || !(save?.parts instanceof Map))
    throw new Error(`This is not the account ${uid}`);
  return { ...noRecords, ...(account as Account) };
}
