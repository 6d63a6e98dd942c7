import './prepare';
import { brought } from 'virtual:publisher';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import { connectHost, type RuntimeInfo } from '#framework/host/ports';
import { services } from '#net/ports';
import { storedAccount } from '#net/StoredAccount';
import { device } from '#platform/page';
import { FrameLoop } from './FrameLoop';
import { logUncaughtEvents } from './logUncaught';
import { contextOf } from './openContext';
import { startReloadPause } from './startReloadPause';
import { WebHost } from './WebHost';
import { WebHttp } from './WebHttp';
import { reload, webPage } from './WebPage';
import { watchGraphics } from './watchGraphics';

function getElement(id: string): HTMLElement {
  const found = document.getElementById(id);
  if (!found) throw new Error(`The page has no element "${id}".`);
  return found;
}

/** Moves the bar of the page's loading screen to this share, from 0 to 1. */
const showProgress = (share: number) => webPage.showProgress?.(share, 1.2);

async function open(): Promise<void> {
  showProgress(0.1);
  // Loads these scripts while fonts and graphics are being prepared.
  const launching = Promise.all([import('#launcher/launch'), import('./rooms')]);
  const handle = import.meta.env.DEV || import.meta.env.MODE === 'test' ? import('./gameHandle') : undefined;
  const host = await WebHost.open({
    frame: getElement('game'),
    background: 0xc3ecdd,
    fonts: 'fonts',
    bundles: 'assets/',
    storePrefix: 'picnic-kiosk.',
  });
  showProgress(0.16);
  const start = getElement('start');
  host.renderer.onVisibilityChange = (isSeen) => {
    if (isSeen) {
      start.remove();
      globalThis.pageStart?.box.close();
    } else getElement('game').prepend(start);
  };
  watchGraphics(host.canvas, {
    onLost: () => void reloadLostPicture(),
    onRestored: () => {
      isPictureLost = false;
      getElement('message').textContent = '';
    },
  });
  engine.boot(host);
  const serverAddress: unknown = import.meta.env.SERVER_SWITCHES;
  const testServer = typeof serverAddress === 'string' ? serverAddress : undefined;
  const http = new WebHttp();
  connectHost(host, {
    http,
    runtime: await detectRuntime(),
    testServer,
    deliveredTexts: globalThis.pageStart?.files.texts ?? {},
  });
  if (storedAccount.read()) requestPersistence();
  logUncaughtEvents(window);
  device.page = webPage;
  window.addEventListener('keydown', ({ key }) => {
    if (key === 'Escape') void import('#framework/views/closeFront').then(({ closeFront }) => closeFront());
  });
  new FrameLoop().start();
  if (handle) {
    const { GameHandle, grantWishes } = await handle;
    Object.assign(window, { game: new GameHandle(host) });
    void grantWishes();
    if (testServer) forwardServerClock(testServer);
  }
  if ('wx' in window) {
    const plugin = import('./wechat/PluginWXRActivityAgent');
    await plugin.catch((error: unknown) => console.warn('The offers of WeChat could not be loaded.', error));
  }
  const [{ launch }, { createRoomOpener }] = await launching;
  services.createRoomClient = createRoomOpener(http);
  showProgress(0.21);
  await launch(host);
}

/**
 * Asks the browser to keep the game's data if the device runs out of space, because the account of a guest exists only
 * there. Not called for new players, because Firefox asks the player.
 */
function requestPersistence(): void {
  navigator.storage?.persist?.().catch((error: unknown) => console.warn('The browser may delete the save.', error));
}

/** Returns the runtime that shows the page: a browser, or the game's native app. */
async function detectRuntime(): Promise<RuntimeInfo> {
  if (brought.app) return (await import('../native/enterApp')).enterApp(brought);
  const platform = matchMedia('(pointer: coarse)').matches ? 'MOBILE_BROWSER' : 'DESKTOP_BROWSER';
  return { platform, isNative: false, isMiniGame: false };
}

/** True while the graphics card has been lost for several seconds. */
let isPictureLost = false;

/**
 * Tells the player that the picture is lost. Also reloads the page, but only if no progress is lost, and at most once a
 * minute.
 */
async function reloadLostPicture(): Promise<void> {
  isPictureLost = true;
  getElement('message').textContent = '画面中断了，等它回来，或点这里重新开始';
  const { PlayerManager } = await import('#data/PlayerManager');
  if (!PlayerManager.instance?.isLostWithPage && startReloadPause()) void reload(() => isPictureLost);
}

/** Also moves the clock of the test server when a tool moves the game's clock. */
function forwardServerClock(testServer: string): void {
  inspection.onForward(async (seconds) => {
    await fetch(`${testServer}/forwardClock`, { method: 'POST', body: JSON.stringify([seconds]) });
  });
}

/** Chromium gives no WebGL to pages in the background, nor for two minutes after a page has lost it twice. */
const hasGraphics = (): boolean => contextOf(document.createElement('canvas')) !== null;

open().catch((error: unknown) => {
  console.error(error);
  if (!hasGraphics()) {
    globalThis.pageStart?.box.waitForGraphics(hasGraphics);
    return;
  }
  // This script is running, so a syntax error means that another script has arrived incomplete.
  const isLost = error instanceof SyntaxError || /dynamically imported module|module script/i.test(String(error));
  globalThis.pageStart?.box.offerReload(isLost);
});
