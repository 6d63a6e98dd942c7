import { appendFile, open, rename, rm } from 'node:fs/promises';
import type { ServerLog } from './ServerLog';

type Text = () => string;

/** A file as it is to be; its text is asked for when it is written. */
export interface Page {
  readonly path: string;
  readonly text: Text;
}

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

  /**
   * Replaces files as wholes. Resolves when these texts, or later ones, are on the disk. Of several files that tell of one
   * thing the first may be new and the last old after a crash, never the other way round; after a failure all are old.
   */
  write(pages: readonly Page[]): Promise<void> {
    const [page] = pages;
    if (page && pages.length === 1) return this.draft(page.path, page.text);
    const paths = pages.map(({ path }) => path);
    // What comes for them later must not get to the disk before them.
    for (const path of paths) this.drafts.delete(path);
    return this.inTurn(paths, () => replace(pages));
  }

  remove(path: string): Promise<void> {
    return this.draft(path, undefined);
  }

  append(path: string, text: string): Promise<void> {
    return this.inTurn([path], () => appendFile(path, text));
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
    const written = this.inTurn([path], () => {
      if (this.drafts.get(path) === draft) this.drafts.delete(path);
      return draft.text ? replace([{ path, text: draft.text }]) : rm(path, { force: true });
    });
    const draft: Draft = { text, written };
    this.drafts.set(path, draft);
    return written;
  }

  /** Who does not wait for the end need not look after failures: they are logged here. */
  private inTurn(paths: readonly string[], act: () => Promise<void>): Promise<void> {
    const turn = Promise.allSettled(paths.map((path) => this.turns.get(path))).then(act);
    for (const path of paths) this.turns.set(path, turn);
    const end = () => {
      for (const path of paths) if (this.turns.get(path) === turn) this.turns.delete(path);
    };
    turn.then(end, (error: unknown) => {
      end();
      this.log.error(`${paths.join()} could not be written`, error);
    });
    return turn;
  }
}

/** After a crash a file holds either the old text or the new one. */
async function replace(pages: readonly Page[]): Promise<void> {
  await Promise.all(pages.map(writeDraft));
  for (const { path } of pages) await rename(draftOf(path), path);
}

async function writeDraft({ path, text }: Page): Promise<void> {
  const file = await open(draftOf(path), 'w', 0o600);
  try {
    await file.writeFile(text());
    await file.sync();
  } finally {
    await file.close();
  }
}

const draftOf = (path: string): string => `${path}.new`;
