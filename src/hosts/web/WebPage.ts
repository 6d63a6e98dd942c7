import { retryNow, retryUntilLoaded, SHORT_RETRY_PAUSE_MS } from '#framework/assets/retryUntilLoaded';
import { withTimeout } from '#framework/async/withTimeout';
import type { BrowserPage } from '#platform/page';
import { runExclusively } from './runExclusively';

const RESPONSE_TIMEOUT_MS = 5000;

/** Returns the name of the device's system, or an empty text if it is unknown. iPads may report that they are Macs. */
function systemName(): string {
  const { userAgent, maxTouchPoints } = navigator;
  if (/iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)) return 'iOS';
  const [, name = ''] = /(Android|Windows|Macintosh|Linux)/.exec(userAgent) ?? [];
  return name === 'Macintosh' ? 'OS X' : name;
}

/**
 * Copies a text. Uses a text field if `navigator.clipboard` is missing, as on pages without HTTPS, or refuses, as in the
 * web views of some apps.
 */
async function copy(text: string): Promise<void> {
  const isWritten = await navigator.clipboard?.writeText(text).then(
    () => true,
    () => false,
  );
  if (isWritten) return;
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position: fixed; opacity: 0';
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand('copy');
  field.remove();
  if (!isCopied) throw new Error('The browser did not copy the text.');
}

/** Opens the device's share dialog on touch screens. */
async function share(title: string, url: string): ReturnType<NonNullable<BrowserPage['share']>> {
  if (!navigator.share || !matchMedia('(pointer: coarse)').matches) return 'failed';
  try {
    await navigator.share({ title, url });
    return 'shared';
  } catch (error) {
    // This error means that the player has closed the dialog.
    return error instanceof DOMException && error.name === 'AbortError' ? 'cancelled' : 'failed';
  }
}

/** Reasons for the reload that is being prepared. Each function returns false when its reason no longer exists. */
const reloadReasons = new Set<() => boolean>();

/**
 * Reloads the page as soon as the server can deliver it. Without a connection, the browser would show its error page
 * instead of the game. Does not reload if all callers' `isWanted` return false by then.
 */
export async function reload(isWanted = () => true): Promise<void> {
  const isWaiting = reloadReasons.size > 0;
  reloadReasons.add(isWanted);
  if (isWaiting) {
    retryNow();
    return;
  }
  const isNeeded = () => [...reloadReasons].some((isValid) => isValid());
  await retryUntilLoaded('The page', checkPage, isNeeded, SHORT_RETRY_PAUSE_MS);
  if (isNeeded()) location.reload();
  else reloadReasons.clear();
}

async function checkPage(): Promise<void> {
  globalThis.pageStart?.cancelUnused();
  const connection = new AbortController();
  try {
    const response = fetch(location.href, { cache: 'no-store', signal: connection.signal });
    const { ok, status } = await withTimeout(response, RESPONSE_TIMEOUT_MS, 'The address of the game does not answer.');
    if (!ok) throw new Error(`The address of the game answers ${status}.`);
  } finally {
    connection.abort();
  }
}

/** Connects the tabs of this browser. undefined until `takeOverSession` is called, and in old browsers. */
let tabs: BroadcastChannel | undefined;

function takeOverSession(onOtherTab: () => void): void {
  if (!globalThis.BroadcastChannel) return;
  tabs ??= new BroadcastChannel('picnic-kiosk.session');
  tabs.onmessage = onOtherTab;
  tabs.postMessage('');
}

export const webPage: BrowserPage = {
  os: systemName(),
  address: `${location.origin}${location.pathname}`,
  get query() {
    return Object.fromEntries(new URLSearchParams(location.search));
  },
  removeQuery(names) {
    const url = new URL(location.href);
    for (const name of names) url.searchParams.delete(name);
    history.replaceState(history.state, '', url);
  },
  copy,
  share,
  open: (url) => void window.open(url, '_blank', 'noopener'),
  reload: () => void reload(),
  showProgress(share, seconds) {
    const { style } = document.documentElement;
    style.setProperty('--pace', `${seconds}s`);
    style.setProperty('--progress', `${share}`);
  },
  runExclusively,
  takeOverSession,
  vibrate(time) {
    // Before the first touch, browsers refuse to vibrate and report an error.
    if (navigator.userActivation?.hasBeenActive !== false) navigator.vibrate?.(time);
  },
};
