import { webpOf } from '#engine/assets/formats';
import { StartBox } from './StartBox';

/** Time without a new script until the page says that the connection is slow. */
const SLOW_MS = 15_000;
/** Time without a new script until the page offers to reload. Enough for one script on a slow connection. */
const RELOAD_OFFER_MS = 40_000;

/** The files that the start of the game needs, as tools/startFiles.ts finds them. */
export interface StartFiles {
  /** The first script and its imports. Tags in the page load them. Empty in development. */
  readonly opening: readonly string[];
  /** Scripts that the first script imports while it runs, so that the browser cannot load them earlier by itself. */
  readonly scripts: readonly string[];
  /** Address of the file that names the newest build. */
  readonly newest: string;
  /** Files that the game needs before the login or right after it. Pictures are in AVIF format. */
  readonly first: readonly string[];
  /** Files of the views that each start creates. */
  readonly shell: readonly string[];
}

/** A request that the page has sent before the game needs the file. */
interface FirstAnswer {
  /** undefined if the request has failed. */
  readonly answer: Promise<Response | undefined>;
  readonly connection: AbortController;
  isWhole: boolean;
}

declare global {
  /** undefined in mini games and tests. */
  var pageStart: PageStart | undefined;
}

/**
 * Loads the first files while the game's scripts are not running yet, and tells the player if the start takes long.
 * Each group of files is requested as late as possible, so that it does not delay the group before it.
 */
export class PageStart {
  /** Requests by address, until the game uses them. */
  readonly answers = new Map<string, FirstAnswer>();
  /** Addresses of the scripts that the page loads. */
  scripts: readonly string[] = [];
  /** Number of scripts that are still being loaded. Other requests of the game may have to wait for them. */
  awaited = 0;
  /** Grows with each script and each part of a file that arrives. */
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

  /**
   * Records that the first script is running, and starts to load the others. Called by this script, which may run
   * before the page gets its load event.
   */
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
   * Cancels all unfinished requests. A browser opens only a few connections to one server, so new requests would wait
   * for those that hang.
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
    // Old browsers don't support `modulepreload`, and would send no load events. There the game loads these scripts
    // itself.
    const isKnown = document.createElement('link').relList?.supports('modulepreload');
    this.scripts = isKnown ? opening.concat(scripts) : opening;
    this.awaited = 1 + this.scripts.length - opening.length;
    this.isFirstAwaited = true;
    // Cancels the requests when the player leaves the page. Otherwise the next page would have to wait for them.
    addEventListener('beforeunload', () => this.letGo());
    // The game needs this small file first.
    this.ask('/fonts/fonts.json');
    // Requested early, because the login needs this file and must not wait for larger ones.
    if (newest) this.ask(`${newest}?t=${Date.now()}`);
    this.restartTimeouts();
  }

  /**
   * Starts the timeouts for messages to the player again, because a script that never arrives sends no event. Removes
   * the message when all scripts are there.
   */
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
    // The game shows its own message for this error, so the page must not remove it.
    this.hasMessage = false;
    this.onScriptEnd();
  }

  private onScriptEnd(): void {
    this.awaited--;
    this.heard++;
    this.restartTimeouts();
    const title = document.querySelector<HTMLImageElement>('#title');
    // Without the title, the game is already visible and has requested these files itself.
    if (this.awaited > 1 || !title) return;
    const ask = (files: readonly string[], priority?: RequestPriority) => {
      const takesAvif = title.currentSrc.endsWith('avif');
      for (const file of files) this.ask(takesAvif ? file : webpOf(file), priority);
    };
    // One script is still missing. When it arrives, it runs for a while, and the page can send no requests.
    if (this.awaited) ask(this.files.first);
    // Browsers without priorities would load these files before those of the login.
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
