import { appendFile, open, rename, rm } from 'node:fs/promises';
import type { ServerLog } from './ServerLog';

type Text = () => string;

interface Draft {
  /** Asked for when its turn comes; none to remove the file. */
  text: Text | undefined;
  readonly written: Promise<void>;
}

/**
 * Writes the server's files while it goes on answering. What comes for a file that is being written waits, and only the
 * latest text of what waits is written: many players at once cost few writes.
 */
export class Disk {
  private readonly turns = new Map<string, Promise<void>>();
  private readonly drafts = new Map<string, Draft>();

  constructor(private readonly log: ServerLog) {}

  /** Replaces a file as a whole. Resolves when this text, or a later one, is on the disk. */
  write(path: string, text: Text): Promise<void> {
    return this.draft(path, text);
  }

  remove(path: string): Promise<void> {
    return this.draft(path, undefined);
  }

  append(path: string, text: string): Promise<void> {
    return this.inTurn(path, () => appendFile(path, text));
  }

  /** Everything that was asked for is done. */
  async settled(): Promise<void> {
    while (this.turns.size > 0) await Promise.allSettled(this.turns.values());
  }

  private draft(path: string, text: Text | undefined): Promise<void> {
    const waiting = this.drafts.get(path);
    if (waiting) {
      waiting.text = text;
      return waiting.written;
    }
    const written = this.inTurn(path, () => {
      this.drafts.delete(path);
      return draft.text ? replace(path, draft.text()) : rm(path, { force: true });
    });
    const draft: Draft = { text, written };
    this.drafts.set(path, draft);
    return written;
  }

  /** Who does not wait for the end need not look after failures: they are logged here. */
  private inTurn(path: string, act: () => Promise<void>): Promise<void> {
    const turn = (this.turns.get(path) ?? Promise.resolve()).then(act, act);
    this.turns.set(path, turn);
    const end = () => {
      if (this.turns.get(path) === turn) this.turns.delete(path);
    };
    turn.then(end, (error: unknown) => {
      end();
      this.log.error(`${path} could not be written`, error);
    });
    return turn;
  }
}

/** After a crash the file holds either the old text or the new one. */
async function replace(path: string, text: string): Promise<void> {
  const draft = `${path}.new`;
  const file = await open(draft, 'w', 0o600);
  try {
    await file.writeFile(text);
    await file.sync();
  } finally {
    await file.close();
  }
  await rename(draft, path);
}
