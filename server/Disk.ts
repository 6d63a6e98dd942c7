import { appendFile, open, rename, rm } from 'node:fs/promises';
import type { ServerLog } from './ServerLog';

type Text = () => string;

/** A file to write. `text` returns its content, and is called when the writing starts. */
export interface FileWrite {
  readonly path: string;
  readonly text: Text;
}

interface PendingWrite {
  /** undefined if the file must be deleted. */
  text: Text | undefined;
  readonly written: Promise<void>;
}

/** Writes files without blocking the server. Writes of the same file run one after the other. */
export class Disk {
  private readonly runningWrites = new Map<string, Promise<void>>();
  private readonly pendingWrites = new Map<string, PendingWrite>();

  constructor(private readonly log: ServerLog) {}

  /**
   * Replaces files in the order of the list. Resolves when these contents or newer ones are on the disk.
   * If the server crashes meanwhile, the last files may still be old. If the disk is full, all files stay old.
   */
  write(files: readonly FileWrite[]): Promise<void> {
    const [file] = files;
    if (file && files.length === 1) return this.queueWrite(file.path, file.text);
    const paths = files.map(({ path }) => path);
    // A later write must not join one that was queued earlier, because this write would overwrite it.
    for (const path of paths) this.pendingWrites.delete(path);
    return this.runAfterEarlierWrites(paths, () => replaceFiles(files));
  }

  remove(path: string): Promise<void> {
    return this.queueWrite(path, undefined);
  }

  append(path: string, text: string): Promise<void> {
    return this.runAfterEarlierWrites([path], () => appendFile(path, text));
  }

  /** Resolves when no write is running or queued. */
  async finishWrites(): Promise<void> {
    while (this.runningWrites.size > 0) await Promise.allSettled(this.runningWrites.values());
  }

  private queueWrite(path: string, text: Text | undefined): Promise<void> {
    const queuedWrite = this.pendingWrites.get(path);
    if (queuedWrite) {
      queuedWrite.text = text;
      return queuedWrite.written;
    }
    const written = this.runAfterEarlierWrites([path], () => {
      if (this.pendingWrites.get(path) === pendingWrite) this.pendingWrites.delete(path);
      return pendingWrite.text ? replaceFiles([{ path, text: pendingWrite.text }]) : rm(path, { force: true });
    });
    const pendingWrite: PendingWrite = { text, written };
    this.pendingWrites.set(path, pendingWrite);
    return written;
  }

  /** Runs `act` after the earlier writes of these files. Logs errors, so callers may ignore the returned promise. */
  private runAfterEarlierWrites(paths: readonly string[], act: () => Promise<void>): Promise<void> {
    const turn = Promise.allSettled(paths.map((path) => this.runningWrites.get(path))).then(act);
    for (const path of paths) this.runningWrites.set(path, turn);
    const end = () => {
      for (const path of paths) if (this.runningWrites.get(path) === turn) this.runningWrites.delete(path);
    };
    turn.then(end, (error: unknown) => {
      end();
      this.log.error(`Could not write ${paths.join()}`, error);
    });
    return turn;
  }
}

/** Writes temporary files first and renames them, so that a crash cannot damage the existing files. */
async function replaceFiles(files: readonly FileWrite[]): Promise<void> {
  await Promise.all(files.map(writeTemporaryFile));
  for (const { path } of files) await rename(temporaryPath(path), path);
}

async function writeTemporaryFile({ path, text }: FileWrite): Promise<void> {
  const file = await open(temporaryPath(path), 'w', 0o600);
  try {
    await file.writeFile(text());
    await file.sync();
  } finally {
    await file.close();
  }
}

const temporaryPath = (path: string): string => `${path}.new`;
