/**
 * Milliseconds after which an unanswered request for the page is cancelled and repeated. Without this, a browser may
 * wait a minute on a dead connection.
 */
const RETRY_INTERVAL_MS = 8000;
const GRAPHICS_CHECK_INTERVAL_MS = 2000;
/** Message for a slow connection. Unlike the other messages, it does not react to a tap. */
const SLOW_TEXT = '网络有点慢，还在加载…';

/** Shows messages on the loading page, before the game can do so. */
export class StartBox {
  /** True if the browser can run the game. False until `PageStart.begin` is called. */
  canPlay = false;
  private text = '';
  private isClosed = false;
  private pageRequest: AbortController | undefined;
  private retryTimer: ReturnType<typeof setInterval> | undefined;

  /**
   * `cancelRequests` cancels unfinished requests. `isFirstScript` returns true for the addresses of the game's first
   * scripts.
   */
  constructor(
    private readonly cancelRequests: () => void,
    private readonly isFirstScript: (address: string) => boolean,
  ) {
    // The element for the message may not exist before this event.
    document.addEventListener('readystatechange', () => this.show(), { once: true });
    addEventListener('error', (event) => this.onError(event), true);
    // Reloads a page that the browser has restored from its cache, if the game was still loading. Leaving the page has
    // cancelled the game's requests.
    addEventListener('pageshow', ({ persisted }) => persisted && this.reloadWhenReachable(isStarting));
  }

  /** Says that the connection has failed and offers to reload, or says that the browser is too old. */
  offerReload(isConnectionBad = this.canPlay): void {
    this.setText(isConnectionBad ? '网络开小差了，点这里再试一次' : '这个浏览器打不开游戏，换个新一点的再来吧');
  }

  /**
   * Says that the browser gives the page no graphics, and reloads the page when `hasGraphics` returns true. A reload by
   * the page itself does not help earlier.
   */
  waitForGraphics(hasGraphics: () => boolean): void {
    this.setText('画面没打开，关掉重新进来就好。还不行，就换个浏览器');
    const timer = setInterval(() => {
      if (!hasGraphics()) return;
      clearInterval(timer);
      this.reloadWhenReachable(() => true);
    }, GRAPHICS_CHECK_INTERVAL_MS);
  }

  /** Says that the connection is slow. If there is a message already, does nothing and returns false. */
  showSlowMessage(): boolean {
    if (this.text) return false;
    this.setText(SLOW_TEXT);
    return true;
  }

  clear(): void {
    this.setText('');
  }

  /** Removes the message and shows no further ones, because the game is visible and has its own windows. */
  close(): void {
    this.clear();
    this.isClosed = true;
  }

  private setText(text: string): void {
    if (this.isClosed) return;
    this.text = text;
    this.show();
  }

  private show(): void {
    const box = document.getElementById('message');
    if (!box) return;
    box.textContent = this.text;
    // Ignores taps while the page is being requested, because each tap would start the request again.
    box.onclick = () =>
      this.text === SLOW_TEXT || this.pageRequest || this.reloadWhenReachable(() => box.textContent !== '');
  }

  /**
   * Called for uncaught errors, and for elements such as scripts and pictures that fail to load. Shows a message if one
   * of the first scripts is missing or incomplete, or if the browser is too old.
   */
  private onError({ target, error, filename }: ErrorEvent): void {
    if (target instanceof HTMLScriptElement) {
      if (this.isFirstScript(target.src)) this.offerReload();
      return;
    }
    if (target instanceof HTMLImageElement) {
      // Removes the AVIF version of the page's picture, so that the browser loads the WebP version.
      target.previousElementSibling?.remove();
      return;
    }
    if (!(error instanceof SyntaxError)) return;
    if (!this.canPlay) this.offerReload();
    else if (document.getElementById('start') && this.isFirstScript(filename)) {
      this.offerReload();
      // Loads the script again, because the browser may have cached the incomplete one for a year.
      refetch(filename);
    }
  }

  /**
   * Requests the page until a request succeeds, and then reloads it. Without a connection, a reload would show the
   * browser's error page. Stops when `isWanted` returns false.
   */
  private reloadWhenReachable(isWanted: () => boolean): void {
    const requestPage = () => {
      this.pageRequest?.abort();
      this.pageRequest = undefined;
      if (!isWanted()) return clearInterval(this.retryTimer);
      this.cancelRequests();
      const request = new AbortController();
      this.pageRequest = request;
      fetch(location.href, { cache: 'no-store', signal: request.signal })
        .then(({ ok, status }) => {
          if (!ok) throw new Error(`The page answers ${status}.`);
          if (isWanted()) location.reload();
        })
        .catch((error: unknown) => {
          console.warn(error);
          if (!request.signal.aborted) this.pageRequest = undefined;
        });
    };
    clearInterval(this.retryTimer);
    this.retryTimer = setInterval(requestPage, RETRY_INTERVAL_MS);
    requestPage();
  }
}

function refetch(script: string): void {
  fetch(script, { cache: 'reload' })
    .then((response) => response.text())
    .catch(console.warn);
}

/** True until the game sets the progress of the loading page to 100 %. */
const isStarting = (): boolean => document.documentElement.style.getPropertyValue('--progress') !== '1';
