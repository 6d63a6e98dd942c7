/*
 * Loads variants of the game's real page into frames and compares the text of the element
 * `message` with the expected one. In each variant, the script tag of the game is removed or
 * replaced by one that fails in a certain way.
 */
import { expect, test } from 'vitest';

const MISSING = 'http://localhost:1/game.js';
const UNREADABLE = 'data:text/javascript,let%201;';
const GAME = /<script type="module" src="\/src.*<\/script>/;
/**
 * The game's page, including its first program. `MISSING` and `UNREADABLE` are added to the list of the game's first
 * scripts.
 */
const page = await fetch('/index.html')
  .then((answer) => answer.text())
  .then((html) => {
    // The list becomes "/game.js" and "text/javascript,let%201;", since the path of a data address
    // is all that follows "data:". The address of `foreign.js` is left out, so its failure must
    // show no message.
    const opening = JSON.stringify([MISSING, UNREADABLE].map((address) => new URL(address).pathname));
    return html.replace(/opening: ?\[\]/, `opening: ${opening}`);
  });
const scriptTag = (address: string) => `<script src="${address}"></script>`;
const BAD_NETWORK = '网络开小差了，点这里再试一次';
const OLD_BROWSER = '这个浏览器打不开游戏，换个新一点的再来吧';

/** Breaks newer syntax, so that this browser fails as an older one would. */
const inOldBrowser = (html: string) => html.replaceAll('?.', '@').replaceAll('??', '@');

async function messageOf(html: string): Promise<string | null | undefined> {
  const frame = document.createElement('iframe');
  frame.srcdoc = html;
  // The listener is added before the frame enters the page, so that the event cannot be missed.
  const loaded = new Promise((done) => frame.addEventListener('load', done));
  document.body.append(frame);
  await loaded;
  // Must be read before `remove`, because a detached frame has no document.
  const text = frame.contentDocument?.getElementById('message')?.textContent;
  frame.remove();
  return text;
}

test.each([
  ['the game came whole', page.replace(GAME, ''), ''],
  ['a script of others failed', page.replace(GAME, scriptTag('http://localhost:1/foreign.js')), ''],
  ['the game came only half', page.replace(GAME, scriptTag(UNREADABLE)), BAD_NETWORK],
  ['the game did not come', page.replace(GAME, scriptTag(MISSING)), BAD_NETWORK],
  ['the browser cannot read the game', inOldBrowser(page).replace(GAME, scriptTag(UNREADABLE)), OLD_BROWSER],
  ['the browser knows no modules', inOldBrowser(page).replace(GAME, ''), OLD_BROWSER],
])('the loading screen shows the right message when %s', async (_case, html, message) => {
  expect(await messageOf(html)).toBe(message);
});
