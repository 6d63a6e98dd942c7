import type { Page } from '#platform/page';

/** The names that the game server knows; iPads call themselves Macs. */
function systemName(): string {
  const { userAgent, maxTouchPoints } = navigator;
  if (/iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)) return 'iOS';
  const [, name = ''] = /(Android|Windows|Macintosh|Linux)/.exec(userAgent) ?? [];
  return name === 'Macintosh' ? 'OS X' : name;
}

/** The clipboard proper is there on safe addresses only, not on one of the house's own network. */
async function copy(text: string): Promise<void> {
  if (navigator.clipboard) return navigator.clipboard.writeText(text);
  const field = document.createElement('textarea');
  field.value = text;
  field.style.cssText = 'position: fixed; opacity: 0';
  document.body.append(field);
  field.select();
  const copied = document.execCommand('copy');
  field.remove();
  if (!copied) throw new Error('The browser did not copy the text.');
}

/** For fingers: at a desk a link is pasted faster than the dialog is read. */
async function share(title: string, url: string): Promise<boolean> {
  if (!navigator.share || !matchMedia('(pointer: coarse)').matches) return false;
  try {
    await navigator.share({ title, url });
    return true;
  } catch (error) {
    // The player has closed it.
    return error instanceof DOMException && error.name === 'AbortError';
  }
}

/** What the game asks of its page. */
export const webPage: Page = {
  os: systemName(),
  address: `${location.origin}${location.pathname}`,
  get query() {
    return Object.fromEntries(new URLSearchParams(location.search));
  },
  forgetQuery(names) {
    const url = new URL(location.href);
    for (const name of names) url.searchParams.delete(name);
    history.replaceState(history.state, '', url);
  },
  copy,
  share,
  open: (url) => void window.open(url, '_blank', 'noopener'),
  reload: () => location.reload(),
  vibrate(time) {
    // Before the first touch browsers refuse it, and report an error.
    if (navigator.userActivation?.hasBeenActive !== false) navigator.vibrate?.(time);
  },
};
