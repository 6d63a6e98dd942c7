import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { ports } from '#framework/ports';

const KEY = 'com.socket.colysues.reconnect.info';

/** What gives the seat of the last connection back, kept across runs. Whoever has it has the account. */
export interface RejoinRecord {
  readonly roomId?: string;
  readonly sessionId?: string;
  readonly reconnectToken?: string;
}

/** The rejoin record on this device, and the own one: another page of the same browser may have replaced it. */
export class RejoinStore {
  /** A record of another page stood in place of the own one when that was cleared. */
  isReplaced = false;
  private own: RejoinRecord | undefined;

  get record(): RejoinRecord {
    this.own ??= parse(PrefUtils.getString(KEY)) ?? {};
    return this.own;
  }

  save(record: RejoinRecord): void {
    this.own = record;
    this.isReplaced = false;
    try {
      PrefUtils.setString(KEY, JSON.stringify(record));
    } catch (error) {
      Logger.warn('The seat cannot be remembered; the next start joins anew.', error);
    }
  }

  /** Another page's record stays where it is. */
  clear(): void {
    const stored = parse(ports.store.get(KEY) ?? '');
    this.isReplaced = stored !== undefined && stored.reconnectToken !== this.record.reconnectToken;
    if (!this.isReplaced) PrefUtils.clearData(KEY);
    this.own = {};
  }
}

export function parseRejoinRecord(text: string): RejoinRecord | undefined {
  const record = parse(text);
  return record?.reconnectToken ? record : undefined;
}

function parse(text: string): RejoinRecord | undefined {
  if (!text) return undefined;
  try {
    const value: unknown = JSON.parse(text);
    return typeof value === 'object' && value !== null ? value : undefined;
  } catch {
    return undefined;
  }
}
