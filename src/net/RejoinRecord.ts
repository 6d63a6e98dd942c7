import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';
import { ports } from '#framework/ports';

const KEY = 'com.socket.colysues.reconnect.info';
/** The room and the secret of the seat in it. */
const TOKEN_FORMAT = /^[\w-]+:[\w-]+$/;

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
  private ownRecord: RejoinRecord | undefined;

  get record(): RejoinRecord {
    this.ownRecord ??= parseRejoinRecord(PrefUtils.getString(KEY)) ?? {};
    return this.ownRecord;
  }

  save(record: RejoinRecord): void {
    this.ownRecord = record;
    this.isReplaced = false;
    try {
      PrefUtils.setString(KEY, JSON.stringify(record));
    } catch (error) {
      Logger.warn('The seat cannot be remembered; the next start joins anew.', error);
    }
  }

  /** Another page's record stays where it is. */
  clear(): void {
    const stored = parseRejoinRecord(ports.store.get(KEY) ?? '');
    this.isReplaced = stored !== undefined && stored.reconnectToken !== this.record.reconnectToken;
    if (!this.isReplaced) PrefUtils.clearData(KEY);
    this.ownRecord = {};
  }
}

/** Nothing when no seat can be had with it: a damaged record must not stand in the way of a new one. */
export function parseRejoinRecord(text: string): RejoinRecord | undefined {
  try {
    const { roomId, sessionId, reconnectToken } = JSON.parse(text || '{}') as Partial<Record<string, unknown>>;
    if (typeof reconnectToken !== 'string' || !TOKEN_FORMAT.test(reconnectToken)) return undefined;
    return { roomId: String(roomId ?? ''), sessionId: String(sessionId ?? ''), reconnectToken };
  } catch {
    return undefined;
  }
}
