import type { SaveParts } from '../save/saveParts';
import { type Account, noRecords } from './Account';

/** An account as the text of its file and back; parts of the save are Base64. */
export function accountText(account: Account): string {
  return JSON.stringify(account, (_, value: unknown) => {
    if (!(value instanceof Map)) return value;
    return Object.fromEntries(
      [...(value as SaveParts)].map(([number, bytes]) => [number, Buffer.from(bytes).toString('base64')]),
    );
  });
}

/** An account of before a feature existed gets that feature's first record. Throws when this is no account of his. */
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
