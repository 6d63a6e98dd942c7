/** Copy of a stored text. */
export interface TextCopy {
  readonly key: string;
  /** undefined if the game has removed the text. */
  readonly text: string | undefined;
  /** Unix time of the change in milliseconds. Each change of a text has a higher time than the one before. */
  readonly time: number;
}

const STORE = 'texts';

const resultOf = <T>(request: IDBRequest<T>): Promise<T> =>
  new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });

/** Opens the database. Rejects if the browser has no IndexedDB, or refuses to use it. */
const openDatabase = (): Promise<IDBDatabase> =>
  Promise.resolve().then(() => {
    const request = indexedDB.open('picnic-kiosk.copies');
    request.onupgradeneeded = () => request.result.createObjectStore(STORE, { keyPath: 'key' });
    return resultOf(request).then((database) => {
      // Otherwise, another tab could not delete the database or change its version while this page is open.
      database.onversionchange = () => database.close();
      return database;
    });
  });

const isAboutFullDisk = (error: unknown): boolean =>
  error instanceof DOMException && error.name === 'QuotaExceededError';

/**
 * Copies of the stored texts in IndexedDB, which writes them to the disk at once. Chromium does so with `localStorage`
 * only about once a minute, and loses the rest if the phone kills its processes.
 */
export class TextCopies {
  /** Returns false if another browser tab has changed the text after this copy was made. */
  isLatest: (copy: TextCopy) => boolean = () => true;
  /** Copies by key that are not in the database yet. */
  private readonly unstored = new Map<string, TextCopy>();
  /** True if `unstored` will be written after the current synchronous step. */
  private isWriting = false;
  private isDiskFull = false;

  private constructor(
    private database: Promise<IDBDatabase>,
    /** The copies that existed when the page was opened. undefined if a full disk has prevented reading them. */
    readonly found: readonly TextCopy[] | undefined,
  ) {}

  /** Rejects if the browser has no usable IndexedDB. */
  static open(): Promise<TextCopies> {
    const database = openDatabase();
    return database
      .then((opened) => resultOf<TextCopy[]>(opened.transaction(STORE).objectStore(STORE).getAll()))
      .catch((error: unknown) => {
        if (!isAboutFullDisk(error)) throw error;
        return undefined;
      })
      .then((found) => new TextCopies(database, found));
  }

  /**
   * Stores a copy, together with those that were refused before. All copies of one synchronous step are stored, or none of
   * them.
   */
  write(copy: TextCopy): void {
    this.unstored.set(copy.key, copy);
    if (this.isWriting) return;
    this.isWriting = true;
    const store = (database: IDBDatabase) => this.store(database);
    // Browsers may close the connection while the page is hidden.
    this.database = this.database.then(store).catch(() => openDatabase().then(store));
    this.database.catch((error: unknown) => this.onRefused(error));
  }

  /** True if the latest copy of this text is not stored, because the disk is full. */
  isRefused(key: string): boolean {
    return this.isDiskFull && this.unstored.has(key);
  }

  private store(database: IDBDatabase): IDBDatabase {
    const transaction = database.transaction(STORE, 'readwrite');
    // A refused copy could otherwise replace the newer copy of another tab.
    for (const copy of this.unstored.values()) if (!this.isLatest(copy)) this.unstored.delete(copy.key);
    const copies = [...this.unstored.values()];
    this.isWriting = false;
    transaction.onabort = () => this.onRefused(transaction.error);
    transaction.oncomplete = () => {
      this.isDiskFull = false;
      for (const copy of copies) if (this.unstored.get(copy.key) === copy) this.unstored.delete(copy.key);
    };
    for (const copy of copies) transaction.objectStore(STORE).put(copy);
    // Without this call, the browser loses the copies if the page is closed now.
    transaction.commit?.();
    return database;
  }

  private onRefused(error: unknown): void {
    console.warn('The copies of stored texts could not be written.', error);
    this.isWriting = false;
    this.isDiskFull = isAboutFullDisk(error);
  }
}
