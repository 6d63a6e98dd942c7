import { Logger } from '#framework/Logger';

/** Nothing to tell: so it is with most windows most of the time. */
export const NOT_DUE = 'it is not due';

const reasons = new Map<string, string>();

/** Why a window that opens by itself does not come, or that it has come: the log hears of it when it changes. */
export function noteReason(name: string, reason: string): void {
  if ((reasons.get(name) ?? NOT_DUE) !== reason) Logger.info(`"${name}": ${reason}.`);
  reasons.set(name, reason);
}

/** For whoever looks for a window that stays away: `npm run screenshot -- --source ... windows`. */
export const latestReasons = (): { readonly [window: string]: string } => Object.fromEntries(reasons);
