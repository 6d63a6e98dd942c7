import type { Disk } from '../Disk';
import { readStored } from '../readStored';
import type { ServerLog } from '../ServerLog';
import { md5 } from '../sign';

/** A session that a player can resume after a restart of the server. */
export interface StoredSession {
  readonly uid: string;
  readonly roomId: string;
  readonly sessionId: string;
}

interface Entry extends StoredSession {
  /** Hash of the reconnection token. The token itself is not stored, because it gives access to the account. */
  readonly proof: string;
}

/** Stores the sessions on the disk, so that players keep them after a restart of the server. */
export class SessionStore {
  private readonly entries: Map<string, Entry>;

  constructor(
    private readonly file: string,
    private readonly disk: Disk,
    log: ServerLog,
  ) {
    const read = (text: string) => new Map((JSON.parse(text) as readonly Entry[]).map((entry) => [entry.uid, entry]));
    this.entries = readStored(file, read, log) ?? new Map();
  }

  write(session: StoredSession, token: string): void {
    this.entries.set(session.uid, { ...session, proof: md5(token) });
    this.keep();
  }

  remove(uid: string): void {
    if (this.entries.delete(uid)) this.keep();
  }

  find(roomId: string, token: string): StoredSession | undefined {
    const proof = md5(token);
    return [...this.entries.values()].find((entry) => entry.roomId === roomId && entry.proof === proof);
  }

  private keep(): void {
    void this.disk.write([{ path: this.file, text: () => JSON.stringify([...this.entries.values()]) }]);
  }
}
