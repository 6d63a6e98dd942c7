import { Logger } from '#framework/host/Logger';

/** Reason for a window that is not due. Logged only if the window had another reason before. */
export const NOT_DUE = 'it is not due';

const reasons = new Map<string, string>();

/** Records why an automatic window has opened or not. The reason is logged when it changes. */
export function noteReason(name: string, reason: string): void {
  if ((reasons.get(name) ?? NOT_DUE) !== reason) Logger.info(`"${name}": ${reason}.`);
  reasons.set(name, reason);
}

/** Latest reason for each automatic window. `npm run screenshot -- --source ... windows` prints them. */
export const latestReasons = (): { readonly [window: string]: string } => Object.fromEntries(reasons);
