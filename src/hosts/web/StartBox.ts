/** Milliseconds until the page is asked for once more: a browser may keep a connection that has died for a minute. */
const ONCE_MORE = 8000;

/** The page's own words, until the game can speak and where it cannot. */
export class StartBox {
  /** An old browser never gets to say so. */
  canPlay = false;
  private words = '';
  private question: AbortController | undefined;
  private asking: ReturnType<typeof setInterval> | undefined;

  /** A browser opens few connections to one host, and would let a question wait for those that hang: `letGo` ends them. */
  constructor(private readonly letGo: () => void) {
    // Until then the page has not been read as far as the box.
    document.addEventListener('readystatechange', () => this.show(), { once: true });
    addEventListener('error', (event) => this.hear(event), true);
    // Whatever was on its way ended when the player left, and not everybody who waits for it is told.
    addEventListener('pageshow', ({ persisted }) => persisted && this.beginAnew(isStarting));
  }

  /** The line was bad, or the browser lacks something. */
  tell(isLineBad = this.canPlay): void {
    this.say(isLineBad ? '网络开小差了，点这里再试一次' : '这个浏览器打不开游戏，换个新一点的再来吧');
  }

  takeBack(): void {
    this.say('');
  }

  private say(words: string): void {
    this.words = words;
    this.show();
  }

  private show(): void {
    const box = document.getElementById('message');
    if (!box) return;
    box.textContent = this.words;
    // Whoever presses on and on would take back each time what he is waiting for.
    box.onclick = () => this.question || this.beginAnew(() => box.textContent !== '');
  }

  /** The game's own script may not arrive, or only half of it, or say nothing to this browser. */
  private hear({ target, error, filename }: ErrorEvent): void {
    const isEarly = !this.canPlay || document.getElementById('start');
    const isUnread = isEarly && error instanceof SyntaxError;
    if (target instanceof HTMLScriptElement || isUnread) this.tell();
    // Nobody may have said that only half of it came, and the browser would keep that for a year.
    if (this.canPlay && isUnread) renew(filename);
  }

  /** Asks until the address answers: without a line, the browser's own error page would take the place of this one. */
  private beginAnew(isWanted: () => boolean): void {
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
    this.asking = setInterval(ask, ONCE_MORE);
    ask();
  }
}

function renew(script: string): void {
  fetch(script, { cache: 'reload' })
    .then((answer) => answer.text())
    .catch(console.warn);
}

/** The game fills the page's bar when it is there. */
const isStarting = (): boolean => document.documentElement.style.getPropertyValue('--progress') !== '1';
