import { webpOf } from '#engine/assets/formats';
import { StartBox } from './StartBox';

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
  /** Address of the file that names the newest build. */
  readonly newest: string;
  /**
   * Files that the game needs before the login or right after it. Names the AVIF version of each picture that has one.
   */
  readonly first: readonly string[];
  /** Further files that the first views of the game need. */
  readonly shell: readonly string[];
}

/** A request that the page has sent before the game needs the file. */
interface FirstAnswer {
  /** Resolves to undefined if the request has failed. */
  readonly answer: Promise<Response | undefined>;
  readonly connection: AbortController;
  isWhole: boolean;
}

declare global {
  /** undefined if the game does not run in index.html, for example in mini games. */
  var pageStart: PageStart | undefined;
}

/** Requests the first files before the game needs them, and tells the player if the start takes long. */
export class PageStart {
  /** Requests that the game can still use, by address. */
  readonly answers = new Map<string, FirstAnswer>();
  /** Addresses of the scripts that the page loads. */
  scripts: readonly string[] = [];
  /** Number of scripts that the page still expects. The first script and its imports count as one. */
  awaited = 0;
  /** Counts the progress of the page's downloads: each finished script, and each part of another file. */
  heard = 0;
  readonly box = new StartBox(
    () => this.letGo(),
    (address) => this.files.opening.includes(new URL(address, location.href).pathname),
  );
  private isFirstAwaited = false;
  private timeouts: ReturnType<typeof setTimeout>[] = [];
  private hasMessage = false;

  constructor(private readonly files: StartFiles) {}

  begin(canPlay: boolean): void {
    this.box.canPlay = canPlay;
    if (!canPlay) this.box.offerReload();
    else if (this.files.opening.length) this.requestEarly();
  }

  /** Called when the first script has arrived, possibly more than once. Starts to load the other scripts. */
  firstArrived(): void {
    if (!this.isFirstAwaited) return;
    this.isFirstAwaited = false;
    this.onScriptEnd();
    for (const href of this.scripts.slice(this.files.opening.length)) {
      const link = { rel: 'modulepreload', crossOrigin: '', href };
      const heard = { onload: () => this.onScriptEnd(), onerror: () => this.onScriptError() };
      document.head.append(Object.assign(document.createElement('link'), link, heard));
    }
  }

  /**
   * Cancels the unfinished requests that the game does not use yet. A browser opens only a few connections to one
   * server, so new requests might have to wait for them.
   */
  letGo(): void {
    this.answers.forEach(({ connection, isWhole }, address) => {
      if (isWhole) return;
      connection.abort();
      this.answers.delete(address);
    });
  }

  private requestEarly(): void {
    const { opening, scripts, newest } = this.files;
    // Old browsers don't support `modulepreload`, and would send no load events. In these browsers, the game loads the
    // scripts itself.
    const isKnown = document.createElement('link').relList?.supports('modulepreload');
    this.scripts = isKnown ? opening.concat(scripts) : opening;
    this.awaited = 1 + this.scripts.length - opening.length;
    this.isFirstAwaited = true;
    // Cancels the requests when the player leaves the page. Otherwise, the next page might have to wait for them.
    addEventListener('beforeunload', () => this.letGo());
    // The game needs this small file first.
    this.ask('/fonts/fonts.json');
    // Requested early, because it is needed before the login and must not wait for larger files.
    if (newest) this.ask(`${newest}?t=${Date.now()}`);
    this.restartTimeouts();
  }

  /** While scripts are missing, restarts the timeouts after which the player sees a message. */
  private restartTimeouts(): void {
    this.timeouts.forEach(clearTimeout);
    if (this.awaited) {
      const tellSlow = () => {
        this.hasMessage = this.box.tellSlow() || this.hasMessage;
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
    this.awaited--;
    this.heard++;
    this.restartTimeouts();
    const title = document.querySelector<HTMLImageElement>('#title');
    // Without the title picture, the game is already visible and loads its files itself.
    if (this.awaited > 1 || !title) return;
    const ask = (files: readonly string[], priority?: RequestPriority) => {
      const takesAvif = title.currentSrc.endsWith('avif');
      for (const file of files) this.ask(takesAvif ? file : webpOf(file), priority);
    };
    // Requested before the last script arrives, because the page can send no requests while that script runs.
    if (this.awaited) ask(this.files.first);
    // Without request priorities, these files could delay the files for the login.
    else if ('fetchPriority' in title) ask(this.files.shell, 'low');
  }

  private ask(href: string, priority?: RequestPriority): void {
    const connection = new AbortController();
    const answer = fetch(href, { signal: connection.signal, priority }).then(
      (heard) => (heard.ok ? heard : undefined),
      () => undefined,
    );
    const asked = { answer, connection, isWhole: false };
    const [address = ''] = new URL(href, location.href).href.split('?');
    this.answers.set(address, asked);
    answer
      .then((heard) => this.readToEnd(heard?.clone().body?.getReader()))
      .then(
        () => {
          asked.isWhole = true;
        },
        // Removes a request that breaks off, because the game would get only a part of the file.
        () => this.answers.delete(address),
      );
  }

  private readToEnd(reader: ReadableStreamDefaultReader | undefined): Promise<void> | undefined {
    return reader?.read().then(({ done }) => {
      if (done) return undefined;
      this.heard++;
      return this.readToEnd(reader);
    });
  }
}
