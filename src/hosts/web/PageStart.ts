import { webpOf } from '#engine/assets/formats';
import { StartBox } from './StartBox';

/** Milliseconds without a new script after which the page says that the line is slow. */
const SLOW_MS = 15_000;
/** Milliseconds until the next script, on the slowest line that one can play on. */
const RELOAD_OFFER_MS = 40_000;

/** What the start needs, as tools/firstFiles.ts finds it. */
export interface StartFiles {
  /** The first script and what it imports: tags of the page bring them. None in development. */
  readonly opening: readonly string[];
  /** Scripts that the first one loads by itself, of which the browser could not know. */
  readonly scripts: readonly string[];
  /** Where the resource server tells of its newest build. */
  readonly newest: string;
  /** What the game asks for before the login, with pictures in AVIF. */
  readonly first: readonly string[];
  /** And after it. */
  readonly shell: readonly string[];
}

/** What the page has asked for. */
interface FirstAnswer {
  /** Nothing when it did not arrive. */
  readonly answer: Promise<Response | undefined>;
  readonly connection: AbortController;
  isWhole: boolean;
}

declare global {
  /** Mini games and tests have none. */
  var pageStart: PageStart | undefined;
}

/**
 * What the page does until the game takes over. A phone needs seconds to start the scripts, and nothing would come
 * meanwhile. The first one opens the graphics while the others come, and the content comes while those start; any earlier
 * each would only keep the one before it waiting.
 */
export class PageStart {
  /** By address, until the game wants them, too. */
  readonly answers = new Map<string, FirstAnswer>();
  /** Addresses of the scripts that the page loads. */
  scripts: readonly string[] = [];
  /** How many of them have not come yet. What the game asks for may have to wait behind them. */
  awaited = 0;
  /** How often anything was heard. */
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

  /** The first script may run before the page hears that it came. */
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

  /** A browser opens few connections to one host, and whoever tries again would wait for those that hang. */
  letGo(): void {
    this.answers.forEach(({ connection, isWhole }, address) => {
      if (isWhole) return;
      connection.abort();
      this.answers.delete(address);
    });
  }

  private requestEarly(): void {
    const { opening, scripts, newest } = this.files;
    // A browser that does not know the word would never tell of their end: there the game fetches them by itself.
    const isKnown = document.createElement('link').relList?.supports('modulepreload');
    this.scripts = isKnown ? opening.concat(scripts) : opening;
    this.awaited = 1 + this.scripts.length - opening.length;
    this.isFirstAwaited = true;
    // A new page would have to wait, too.
    addEventListener('beforeunload', () => this.letGo());
    // The first lines of the game ask for it, and it is small.
    this.ask('/fonts/fonts.json');
    // The login waits for the answer, which must not queue behind all that comes.
    if (newest) this.ask(`${newest}?t=${Date.now()}`);
    this.restartTimeouts();
  }

  /** A script that never comes tells nobody: the page offers to begin anew until it is there after all. */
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
    // Of that the game tells, and its word stays.
    this.hasMessage = false;
    this.onScriptEnd();
  }

  private onScriptEnd(): void {
    this.awaited--;
    this.heard++;
    this.restartTimeouts();
    const title = document.querySelector<HTMLImageElement>('#title');
    // Where the game already stands in place of the title, it has asked by itself.
    if (this.awaited > 1 || !title) return;
    const ask = (files: readonly string[], priority?: RequestPriority) => {
      const takesAvif = title.currentSrc.endsWith('avif');
      for (const file of files) this.ask(takesAvif ? file : webpOf(file), priority);
    };
    // The last script is nearly there, and would be started before anything else is heard.
    if (this.awaited) ask(this.files.first);
    // Without priorities they would keep the login waiting.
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
        // Of what breaks off halfway the game would only get that half.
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
