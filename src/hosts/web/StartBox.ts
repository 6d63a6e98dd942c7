/** Milliseconds until the page is asked for once more: a browser may keep a connection that has died for a minute. */
const RETRY_INTERVAL_MS = 8000;
/** Offers nothing: on a slow line, a new page would lose what has come already. */
const SLOW_TEXT = '网络有点慢，还在加载…';

/** The page's own words, until the game can speak and where it cannot. */
export class StartBox {
  /** An old browser never gets to say so. */
  canPlay = false;
  private words = '';
  private isClosed = false;
  private question: AbortController | undefined;
  private asking: ReturnType<typeof setInterval> | undefined;

  /**
   * A browser opens few connections to one host, and would let a question wait for those that hang: `letGo` ends them.
   * `isFirstScript` is true for the addresses of the game's first scripts.
   */
  constructor(
    private readonly letGo: () => void,
    private readonly isFirstScript: (address: string) => boolean,
  ) {
    // Until then the page has not been read as far as the box.
    document.addEventListener('readystatechange', () => this.show(), { once: true });
    addEventListener('error', (event) => this.onError(event), true);
    // Whatever was on its way ended when the player left, and not everybody who waits for it is told.
    addEventListener('pageshow', ({ persisted }) => persisted && this.reloadWhenReachable(isStarting));
  }

  /** The line was bad, or the browser lacks something. */
  offerReload(isLineBad = this.canPlay): void {
    this.setText(isLineBad ? '网络开小差了，点这里再试一次' : '这个浏览器打不开游戏，换个新一点的再来吧');
  }

  /** Says that the line is slow, unless the box already says something. True if it does so now. */
  tellSlow(): boolean {
    if (this.words) return false;
    this.setText(SLOW_TEXT);
    return true;
  }

  clear(): void {
    this.setText('');
  }

  /** Empties the box for good: the game is visible and has its own windows. */
  close(): void {
    this.clear();
    this.isClosed = true;
  }

  private setText(words: string): void {
    if (this.isClosed) return;
    this.words = words;
    this.show();
  }

  private show(): void {
    const box = document.getElementById('message');
    if (!box) return;
    box.textContent = this.words;
    // Whoever presses on and on would take back each time what he is waiting for.
    box.onclick = () =>
      this.words === SLOW_TEXT || this.question || this.reloadWhenReachable(() => box.textContent !== '');
  }

  /**
   * Called for each error in the page. Tells the player if the game's first script did not arrive, arrived cut, or is too new
   * for this browser. Scripts of ad blockers and carriers may fail.
   */
  private onError({ target, error, filename }: ErrorEvent): void {
    if (target instanceof HTMLScriptElement) {
      if (this.isFirstScript(target.src)) this.offerReload();
      return;
    }
    if (!(error instanceof SyntaxError)) return;
    if (!this.canPlay) this.offerReload();
    else if (document.getElementById('start') && this.isFirstScript(filename)) {
      this.offerReload();
      // The browser may not have noticed that the script is cut, and would keep it for a year.
      refetch(filename);
    }
  }

  /** Asks until the address answers: without a line, the browser's own error page would take the place of this one. */
  private reloadWhenReachable(isWanted: () => boolean): void {
    const ask = () => {
      this.question?.abort();
      this.question = undefined;
      if (!isWanted()) return clearInterval(this.asking);
      this.letGo();
      const question = new AbortController();
      this.question = question;
      fetch(location.href, { cache: 'no-store', signal: question.signal })
        .then(({ ok, status }) => {
          if (!ok) throw new Error(`The page answers ${status}.`);
          if (isWanted()) location.reload();
        })
        .catch((error: unknown) => {
          console.warn(error);
          if (!question.signal.aborted) this.question = undefined;
        });
    };
    clearInterval(this.asking);
    this.asking = setInterval(ask, RETRY_INTERVAL_MS);
    ask();
  }
}

function refetch(script: string): void {
  fetch(script, { cache: 'reload' })
    .then((answer) => answer.text())
    .catch(console.warn);
}

/** The game fills the page's bar when it is there. */
const isStarting = (): boolean => document.documentElement.style.getPropertyValue('--progress') !== '1';
