import { engine } from '#engine/Engine';
import { FrameLoop } from './FrameLoop';
import { WebHost } from './WebHost';

type Launch = { readonly launch: (host: WebHost) => void | Promise<void> };

/** The game itself; until it is there, a small scene stands in. */
const launchers = import.meta.glob<Launch>('../../launcher/launch.ts');

function element(id: string): HTMLElement {
  const found = document.getElementById(id);
  if (!found) throw new Error(`The page has no element "${id}".`);
  return found;
}

async function open(): Promise<void> {
  const host = await WebHost.open({
    frame: element('game'),
    background: 0xc3ecdd,
    fonts: 'fonts',
    storePrefix: 'picnic-kiosk.',
  });
  engine.boot(host);
  new FrameLoop().start();
  if (import.meta.env.DEV || import.meta.env.MODE === 'test') {
    const { GameHandle } = await import('./gameHandle');
    Object.assign(window, { game: new GameHandle(host) });
  }
  const [launcher] = Object.values(launchers);
  if (launcher) await (await launcher()).launch(host);
  else (await import('./demo')).openDemo();
}

open().catch((error: unknown) => {
  console.error(error);
  element('message').textContent = '游戏没能打开。请换一个较新的浏览器，或刷新再试。';
});
