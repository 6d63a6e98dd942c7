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

/**
 * Copies of the stored texts in IndexedDB, which writes them to the disk at once. Chromium does so with `localStorage`
 * only about once a minute, and loses the rest if the phone kills its processes.
 */
export class TextCopies {
  /** Copies by key that are not in the database yet. */
  private readonly unwritten = new Map<string, TextCopy>();

  private constructor(
    private database: Promise<IDBDatabase>,
    /** The copies that existed when the page was opened. */
    readonly found: readonly TextCopy[],
  ) {}

  static open(): Promise<TextCopies> {
    const database = openDatabase();
    return database
      .then((opened) => resultOf<TextCopy[]>(opened.transaction(STORE).objectStore(STORE).getAll()))
      .then((found) => new TextCopies(database, found));
  }

  /** Stores a copy. All copies of one synchronous step are stored together, or none of them. */
  write(copy: TextCopy): void {
    this.unwritten.set(copy.key, copy);
    const store = (database: IDBDatabase) => this.store(database);
    // Browsers may close the connection while the page is hidden.
    this.database = this.database.then(store).catch(() => openDatabase().then(store));
    this.database.catch((error: unknown) => console.warn('The copies of stored texts could not be written.', error));
  }

  private store(database: IDBDatabase): IDBDatabase {
    if (!this.unwritten.size) return database;
    const transaction = database.transaction(STORE, 'readwrite');
    transaction.onabort = () => console.warn('IndexedDB has refused copies of stored texts.', transaction.error);
    this.unwritten.forEach((copy) => {
      transaction.objectStore(STORE).put(copy);
    });
    this.unwritten.clear();
    // Without this call, the browser loses the copies if the page is closed now.
    transaction.commit?.();
    return database;
  }
}
