import type { Page } from '#platform/page';

/** The names that the game server knows; iPads call themselves Macs. */
function systemName(): string {
  const { userAgent, maxTouchPoints } = navigator;
  if (/iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)) return 'iOS';
  const [, name = ''] = /(Android|Windows|Macintosh|Linux)/.exec(userAgent) ?? [];
  return name === 'Macintosh' ? 'OS X' : name;
}

/** What the game asks of its page. */
export const webPage: Page = {
  os: systemName(),
  address: `${location.origin}${location.pathname}`,
  query: Object.fromEntries(new URLSearchParams(location.search)),
  copy: (text) => navigator.clipboard.writeText(text),
  open: (url) => void window.open(url, '_blank', 'noopener'),
  reload: () => location.reload(),
  vibrate: (time) => void navigator.vibrate?.(time),
};
