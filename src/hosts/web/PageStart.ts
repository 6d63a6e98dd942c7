import { webpOf } from '#engine/assets/formats';
import { StartBox } from './StartBox';
import { TextCopies } from './TextCopies';

/** Time without a new script until the page says that the connection is slow. */
const SLOW_MS = 15_000;
/** Time without a new script until the page offers to reload. */
const RELOAD_OFFER_MS = 40_000;

/** The files that the start of the game needs, as tools/startFiles.ts finds them. */
export interface StartFiles {
  /** The first script and its imports. Tags in the page load them. Empty in development. */
  readonly opening: readonly string[];
  /**
   * Scripts that the game needs after the `opening` ones. By itself, the browser would find them only when the first
   * script calls `import()`.
   */
  readonly scripts: readonly string[];
  /** Text files of the build that the page contains, by name. Empty in development. */
  readonly texts: Readonly<Record<string, string>>;
  /**
   * Files that the game needs before the login or right after it. Names the AVIF version of each picture that has one.
   */
  readonly first: readonly string[];
  /** Further files that the first views of the game need. */
  readonly shell: readonly string[];
}

/** A request that the page has sent before the game needs the file. */
interface EarlyRequest {
  /** Resolves to undefined if the request has failed. */
  readonly answer: Promise<Response | undefined>;
  readonly connection: AbortController;
  isComplete: boolean;
}

declare global {
  /** undefined if the game does not run in index.html, for example in mini games. */
  var pageStart: PageStart | undefined;
}

/** Requests the first files before the game needs them, and tells the player if the start takes long. */
export class PageStart {
  /** Requests that the game can still use, by address. */
  readonly earlyRequests = new Map<string, EarlyRequest>();
  /** Addresses of the scripts that the page loads. */
  scripts: readonly string[] = [];
  /** Number of scripts that the page still expects. The first script and its imports count as one. */
  missingScripts = 0;
  /** Counts the progress of the page's downloads: each finished script, and each part of another file. */
  progressCount = 0;
  /**
   * Read while the scripts are loading, because the first answer of IndexedDB takes up to a second while they run.
   * Resolves to undefined if the browser has no usable IndexedDB.
   */
  textCopies: Promise<TextCopies | undefined> | undefined;
  readonly box = new StartBox(
    () => this.cancelUnused(),
    (address) => this.files.opening.includes(new URL(address, location.href).pathname),
  );
  private isFirstMissing = false;
  private timeouts: ReturnType<typeof setTimeout>[] = [];
  private hasMessage = false;

  constructor(readonly files: StartFiles) {}

  begin(canPlay: boolean): void {
    this.box.canPlay = canPlay;
    if (!canPlay) {
      this.box.offerReload();
      return;
    }
    if (this.files.opening.length) this.requestEarly();
    this.textCopies = TextCopies.open().catch((error: unknown) => {
      console.warn('The stored texts have no copies.', error);
      return undefined;
    });
  }

  /** Called when the first script has arrived, possibly more than once. Starts to load the other scripts. */
  firstArrived(): void {
    if (!this.isFirstMissing) return;
    this.isFirstMissing = false;
    this.onScriptEnd();
    for (const href of this.scripts.slice(this.files.opening.length)) {
      const link = { rel: 'modulepreload', crossOrigin: '', href };
      const listeners = { onload: () => this.onScriptEnd(), onerror: () => this.onScriptError() };
      document.head.append(Object.assign(document.createElement('link'), link, listeners));
    }
  }

  /**
   * Cancels the unfinished requests that the game does not use yet. A browser opens only a few connections to one
   * server, so new requests might have to wait for them.
   */
  cancelUnused(): void {
    this.earlyRequests.forEach(({ connection, isComplete }, address) => {
      if (isComplete) return;
      connection.abort();
      this.earlyRequests.delete(address);
    });
  }

  private requestEarly(): void {
    const { opening, scripts } = this.files;
    // Old browsers don't support `modulepreload`, and would send no load events. In these browsers, the game loads the
    // scripts itself.
    const supportsPreload = document.createElement('link').relList?.supports('modulepreload');
    this.scripts = supportsPreload ? opening.concat(scripts) : opening;
    this.missingScripts = 1 + this.scripts.length - opening.length;
    this.isFirstMissing = true;
    // Cancels the requests when the player leaves the page. Otherwise, the next page might have to wait for them.
    addEventListener('beforeunload', () => this.cancelUnused());
    // The game needs this small file first.
    this.requestFile('/fonts/fonts.json');
    this.restartTimeouts();
  }

  /** While scripts are missing, restarts the timeouts after which the player sees a message. */
  private restartTimeouts(): void {
    this.timeouts.forEach(clearTimeout);
    if (this.missingScripts) {
      const tellSlow = () => {
        this.hasMessage = this.box.showSlowMessage() || this.hasMessage;
      };
      const offerReload = () => {
        this.hasMessage = true;
        this.box.offerReload();
      };
      this.timeouts = [setTimeout(tellSlow, SLOW_MS), setTimeout(offerReload, RELOAD_OFFER_MS)];
    } else if (this.hasMessage) this.box.clear();
  }

  private onScriptError(): void {
    // The game uses the same element for a message about this error, which the page must not remove.
    this.hasMessage = false;
    this.onScriptEnd();
  }

  private onScriptEnd(): void {
    this.missingScripts--;
    this.progressCount++;
    this.restartTimeouts();
    const title = document.querySelector<HTMLImageElement>('#title');
    // Without the title picture, the game is already visible and loads its files itself.
    if (this.missingScripts > 1 || !title) return;
    const requestFiles = (files: readonly string[], priority?: RequestPriority) => {
      const supportsAvif = title.currentSrc.endsWith('avif');
      for (const file of files) this.requestFile(supportsAvif ? file : webpOf(file), priority);
    };
    // Requested before the last script arrives, because the page can send no requests while that script runs.
    if (this.missingScripts) requestFiles(this.files.first);
    // Without request priorities, these files could delay the files for the login.
    else if ('fetchPriority' in title) requestFiles(this.files.shell, 'low');
  }

  private requestFile(href: string, priority?: RequestPriority): void {
    const connection = new AbortController();
    const answer = fetch(href, { signal: connection.signal, priority }).then(
      (response) => (response.ok ? response : undefined),
      () => undefined,
    );
    const earlyRequest = { answer, connection, isComplete: false };
    const [address = ''] = new URL(href, location.href).href.split('?');
    this.earlyRequests.set(address, earlyRequest);
    answer
      .then((response) => this.readToEnd(response?.clone().body?.getReader()))
      .then(
        () => {
          earlyRequest.isComplete = true;
        },
        // Removes a request that breaks off, because the game would get only a part of the file.
        () => this.earlyRequests.delete(address),
      );
  }

  private readToEnd(reader: ReadableStreamDefaultReader | undefined): Promise<void> | undefined {
    return reader?.read().then(({ done }) => {
      if (done) return undefined;
      this.progressCount++;
      return this.readToEnd(reader);
    });
  }
}
