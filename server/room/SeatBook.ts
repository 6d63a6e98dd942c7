import type { Disk } from '../Disk';
import { readStored } from '../readStored';
import type { ServerLog } from '../ServerLog';
import { md5 } from '../sign';

/** A seat whose player may come back after a restart of the server. */
export interface KeptSeat {
  readonly uid: string;
  readonly roomId: string;
  readonly sessionId: string;
}

interface Entry extends KeptSeat {
  /** Whoever has the token has the account, so only its digest is written down. */
  readonly proof: string;
}

/** Who sits where, on disk: a restart of the server costs nobody the seat. */
export class SeatBook {
  private readonly entries: Map<string, Entry>;

  constructor(
    private readonly file: string,
    private readonly disk: Disk,
    log: ServerLog,
  ) {
    const read = (text: string) => new Map((JSON.parse(text) as readonly Entry[]).map((entry) => [entry.uid, entry]));
    this.entries = readStored(file, read, log) ?? new Map();
  }

  write(seat: KeptSeat, token: string): void {
    this.entries.set(seat.uid, { ...seat, proof: md5(token) });
    this.keep();
  }

  remove(uid: string): void {
    if (this.entries.delete(uid)) this.keep();
  }

  find(roomId: string, token: string): KeptSeat | undefined {
    const proof = md5(token);
    return [...this.entries.values()].find((entry) => entry.roomId === roomId && entry.proof === proof);
  }

  private keep(): void {
    void this.disk.write([{ path: this.file, text: () => JSON.stringify([...this.entries.values()]) }]);
  }
}
