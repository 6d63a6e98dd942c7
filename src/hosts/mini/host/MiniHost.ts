import { DOMAdapter } from 'pixi.js';
import { Emitter } from '#engine/Emitter';
import { engine } from '#engine/Engine';
import type { Host, ScreenInfo } from '#engine/Host';
import { StoredTexts } from '#hosts/StoredTexts';
import { CanvasMeasurer } from '#hosts/web/fonts';
import { isWebGL1 } from '#hosts/web/openContext';
import { PageClock } from '#hosts/web/PageClock';
import { PixiRenderer } from '#hosts/web/PixiRenderer';
import { forwardTouches } from './forwardTouches';
import type { Machine } from './Machine';
import { MiniAssets } from './MiniAssets';
import { MiniScreen } from './MiniScreen';
import { MiniSound } from './MiniSound';
import { MiniTextField } from './MiniTextField';
import { createRuntimeStorage } from './runtimeStorage';

/** The host for mini games and quick games. */
export class MiniHost implements Host {
  readonly events = new Emitter();
  readonly measurer = new CanvasMeasurer();
  readonly clock = new PageClock();
  readonly store: StoredTexts;
  readonly sound: MiniSound;
  readonly assets: MiniAssets;
  readonly textField: MiniTextField;
  private readonly miniScreen: MiniScreen;

  private constructor(
    readonly renderer: PixiRenderer,
    machine: Machine,
    server: string,
  ) {
    this.store = new StoredTexts(createRuntimeStorage(machine), (message, error) => this.log('warn', message, error));
    this.sound = new MiniSound(machine);
    this.assets = new MiniAssets(server, machine);
    this.textField = new MiniTextField(machine);
    this.miniScreen = new MiniScreen(machine, this.clock, () => this.events.emit('resize'));
    machine.onShow?.(() => this.events.emit('show'));
    machine.onHide?.(() => {
      // A call or another app can interrupt a touch, and not every phone then sends its end.
      engine.touches.cancelAll();
      this.events.emit('hide');
    });
    forwardTouches(machine);
  }

  static async open(machine: Machine, { server, background }: { server: string; background: number }) {
    setDomAdapter(machine);
    const renderer = await PixiRenderer.create(addElementMembers(machine.createCanvas()), background);
    return new MiniHost(renderer, machine, server);
  }

  get screen(): ScreenInfo {
    return this.miniScreen.info;
  }

  log(level: 'debug' | 'info' | 'warn' | 'error', ...words: unknown[]): void {
    console[level](...words);
  }
}

/** Adds the members of an HTML element that the renderer uses, and that the runtime's canvases may lack. */
function addElementMembers(canvas: HTMLCanvasElement): HTMLCanvasElement {
  const element = canvas as unknown as Record<string, unknown>;
  element.style ??= {};
  element.addEventListener ??= () => {};
  element.removeEventListener ??= () => {};
  return canvas;
}

/**
 * Replaces the class `WebGLRenderingContext`, which runtimes may lack. PixiJS uses it with `instanceof` to recognize
 * WebGL 1.
 */
class WebGL1 {
  static [Symbol.hasInstance](context: object): boolean {
    return isWebGL1(context);
  }
}

/** Lets PixiJS create canvases and images through the runtime instead of a web page. */
function setDomAdapter(machine: Machine): void {
  const throwMissing = (): never => {
    throw new Error('PixiJS needs a function of web pages that this runtime lacks.');
  };
  DOMAdapter.set({
    createCanvas(width = 1, height = 1) {
      const canvas = addElementMembers(machine.createCanvas());
      canvas.width = width;
      canvas.height = height;
      return canvas;
    },
    createImage: () => machine.createImage(),
    getWebGLRenderingContext: () => WebGL1 as unknown as typeof WebGLRenderingContext,
    getCanvasRenderingContext2D: () => class {} as unknown as { prototype: CanvasRenderingContext2D },
    getNavigator: () => ({ userAgent: '', gpu: null }),
    getBaseUrl: () => '',
    getFontFaceSet: () => null,
    fetch: throwMissing,
    parseXML: throwMissing,
  });
}
