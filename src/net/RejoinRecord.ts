import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';

const KEY = 'com.socket.colysues.reconnect.info';
/** Format: room id, colon, secret. */
const TOKEN_FORMAT = /^[\w-]+:[\w-]+$/;

/**
 * Data for a reconnect to the last session, also after a restart of the game. Secret, because it gives access to the
 * account.
 */
export interface RejoinRecord {
  readonly roomId?: string;
  readonly sessionId?: string;
  readonly reconnectToken?: string;
}

/**
 * Stores the data for a reconnect. Another browser tab can overwrite the stored data, so each tab also keeps its own
 * data in memory.
 */
export class RejoinStore {
  /** True if `clear` has found that the stored data belongs to another browser tab. */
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
      Logger.warn('The session data could not be stored. The next start will open a new session.', error);
    }
  }

  /** Forgets the session of this browser tab. Deletes the stored data, unless it belongs to another tab. */
  clear(): void {
    const stored = parseRejoinRecord(ports.store.get(KEY) ?? '');
    this.isReplaced = stored !== undefined && stored.reconnectToken !== this.record.reconnectToken;
    if (!this.isReplaced) PrefUtils.clearData(KEY);
    this.ownRecord = {};
  }
}

/** Returns undefined if the text contains no valid reconnect token. */
export function parseRejoinRecord(text: string): RejoinRecord | undefined {
  try {
    const { roomId, sessionId, reconnectToken } = JSON.parse(text || '{}') as Partial<Record<string, unknown>>;
    if (typeof reconnectToken !== 'string' || !TOKEN_FORMAT.test(reconnectToken)) return undefined;
    return { roomId: String(roomId ?? ''), sessionId: String(sessionId ?? ''), reconnectToken };
  } catch {
    return undefined;
  }
}
