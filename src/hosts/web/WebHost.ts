import { Emitter } from '#engine/Emitter';
import type { Host, ScreenInfo } from '#engine/Host';
import { StoredTexts } from '../StoredTexts';
import { CanvasMeasurer, loadFonts } from './fonts';
import { PageClock } from './PageClock';
import { PageScreen } from './PageScreen';
import { PageStorage } from './PageStorage';
import { PixiRenderer } from './PixiRenderer';
import { PointerInput } from './PointerInput';
import type { TextCopies } from './TextCopies';
import { WebAssets } from './WebAssets';
import { WebSound } from './WebSound';
import { WebTextField } from './WebTextField';

/** Longest wait for IndexedDB, which never answers in some browsers. */
const MAX_COPIES_WAIT_MS = 5000;

export interface WebHostOptions {
  /** The element that the game fills. */
  readonly frame: HTMLElement;
  /** Colour behind all nodes, such as 0xc3ecdd. */
  readonly background: number;
  /** Folder of the fonts, without a "/" at its end. */
  readonly fonts: string;
  /** Folder of the bundles that belong to the build, with a "/" at its end. */
  readonly bundles: string;
  /** Prefix of the game's keys in the browser's storage. */
  readonly storePrefix: string;
}

/** The browser as the host of the game. `open` resolves when texts can be measured and drawn. */
export class WebHost implements Host {
  readonly events = new Emitter();
  readonly measurer = new CanvasMeasurer();
  readonly clock = new PageClock();
  readonly store: StoredTexts;
  readonly sound = new WebSound();
  readonly assets: WebAssets;
  readonly textField: WebTextField;
  private readonly page: PageScreen;
  private isShown = true;

  private constructor(
    readonly renderer: PixiRenderer,
    readonly canvas: HTMLCanvasElement,
    { frame, storePrefix, bundles }: WebHostOptions,
    copies: TextCopies | undefined,
  ) {
    this.page = new PageScreen(frame, () => this.events.emit('resize'));
    this.store = new StoredTexts(new PageStorage(storePrefix, copies), (message, error) =>
      this.log('warn', message, error),
    );
    this.assets = new WebAssets(bundles, this.sound);
    this.textField = new WebTextField(frame);
    const input = new PointerInput(canvas);
    const updateVisibility = () => {
      const isShown = document.visibilityState === 'visible';
      if (!isShown) input.cancelAll();
      this.show(isShown);
    };
    document.addEventListener('visibilitychange', updateVisibility);
    // Some browsers send only these events when the player leaves the page or returns.
    window.addEventListener('pagehide', () => this.show(false));
    window.addEventListener('pageshow', updateVisibility);
  }

  static async open(options: WebHostOptions): Promise<WebHost> {
    const canvas = document.createElement('canvas');
    canvas.style.cssText = 'display:block;width:100%;height:100%;touch-action:none;outline:0';
    const [renderer, copies] = await Promise.all([
      PixiRenderer.create(canvas, options.background),
      findCopies(),
      loadFonts(options.fonts),
    ]);
    options.frame.append(canvas);
    const host = new WebHost(renderer, canvas, options, copies);
    document.fonts.addEventListener('loadingdone', () => {
      host.measurer.clearCache();
      renderer.repaint();
    });
    return host;
  }

  get screen(): ScreenInfo {
    return this.page.info;
  }

  log(level: 'debug' | 'info' | 'warn' | 'error', ...words: unknown[]): void {
    console[level](...words);
  }

  private show(isShown: boolean): void {
    if (this.isShown === isShown) return;
    this.isShown = isShown;
    this.sound.show(isShown);
    this.events.emit(isShown ? 'show' : 'hide');
  }
}

/** Resolves to undefined if the page has no copies, or if IndexedDB does not answer in time. */
function findCopies(): Promise<TextCopies | undefined> {
  const timeout = new Promise<undefined>((resolve) => setTimeout(resolve, MAX_COPIES_WAIT_MS, undefined));
  return Promise.race([globalThis.pageStart?.textCopies, timeout]);
}
