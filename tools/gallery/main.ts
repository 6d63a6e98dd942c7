/*
 * Starts the engine in a browser page and shows what the text after "#" in the URL names: a prefab
 * on a background, or a page in a scrollable sheet. `open` sets up the engine, then follows each
 * change of the URL or the size through `Gallery.show`, which replaces the children of the
 * engine's root. `window.shown` is undefined during this work and gets the address after the texts
 * are drawn, so that scripts can wait for it. Errors appear in the "message" element.
 */
import { picture } from '#content/prefabs/kit/picture';
import { CLICK } from '#engine/components/Button';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { color } from '#framework/constants/style';
import { ViewOptions } from '#framework/views/ViewOptions';
import { FrameLoop } from '#hosts/web/FrameLoop';
import { GameHandle } from '#hosts/web/gameHandle';
import { WebHost } from '#hosts/web/WebHost';
import { GalleryContent } from './GalleryContent';
import { type Page, pageOf } from './pages';

const element = (id: string): HTMLElement => {
  const found = document.getElementById(id);
  if (!found) throw new Error(`The page has no element "${id}".`);
  return found;
};

/** Shows the page or the prefab that the URL names. */
class Gallery {
  /**
   * Number of the latest call of `show`. A call that finds a higher number after loading has been
   * overtaken.
   */
  private showing = 0;

  constructor(private readonly shelf: GalleryContent) {}

  async show(address: string): Promise<void> {
    const turn = ++this.showing;
    const stage = await this.stageOf(decodeURIComponent(address).split('/'));
    // If page B is requested while page A still loads, A has turn 1 but `showing` is 2. A then
    // stops before it touches the root.
    if (turn !== this.showing) return;
    engine.root.destroyAllChildren();
    for (const each of stage) engine.root.addChild(each);
    this.ready?.();
  }

  /** Called before the first frame of a page. */
  private ready: (() => void) | undefined;

  private async stageOf(address: readonly string[]): Promise<readonly Node[]> {
    // Prefabs set no callback, so the one of an earlier sheet must not remain.
    this.ready = undefined;
    const [name, ...rest] = address;
    // "kit" alone shows "sample/parts/first", and "kit/second" shows "sample/parts/second".
    if (name === 'kit') return this.prefab(`sample/parts/${rest[0] ?? 'first'}`);
    if (name === 'prefab') return this.prefab(rest.join('/'));
    return [await this.sheet(await pageOf(this.shelf, address))];
  }

  /** Creates a prefab and a background. If the prefab is a window with a mask, the mask is visible, too. */
  private async prefab(path: string): Promise<readonly Node[]> {
    const shown = instantiate(await this.shelf.prefab(path));
    const { width, height } = engine.root.size;
    const options = shown.getComponent(ViewOptions);
    const ground = await this.make([
      picture('cloth', 'gingham', { size: [width, height] }, { tiled: true }),
      ...(options?.showMask ? [picture('dim', 'white', { size: [width, height] }, { tint: color.dim })] : []),
    ]);
    // The dim picture exists only if the window's options ask for a mask, and it takes its opacity
    // from them.
    const dim = ground.child('dim')?.addComponent(Opacity);
    if (dim) dim.opacity = options?.maskOpacity ?? 0;
    ground.position = { x: width / 2, y: height / 2 };
    shown.position = { x: width / 2, y: height / 2 };
    return [ground, shown];
  }

  /**
   * Puts a page into a scroll view that fills the root. The origin of the content is the top left
   * corner of the view, so pages place their nodes at negative y values.
   */
  private async sheet({ height, children, taps = {}, ready }: Page): Promise<Node> {
    const { width, height: room } = engine.root.size;
    const content = node(
      'content',
      { size: [width, Math.max(height, room)], anchor: [0, 1], at: [0, room] },
      [],
      children,
    );
    const view = node('view', { size: [width, room], anchor: [0, 0] }, [part(StencilMask)], [content]);
    const ground = picture('ground', 'white', { size: [width, room], anchor: [0, 0] }, { tint: color.milk1 });
    const sheet = await this.make([ground, view], content);
    // The ground and the view start at the lower left corner, so the sheet needs its anchor there
    // to cover the same area.
    sheet.anchorX = 0;
    sheet.anchorY = 0;
    sheet.size = { width, height: room };
    const inside = sheet.find('content');
    for (const each of inside?.children ?? []) {
      // A function of the page comes before a link. A link only changes the hash, and the
      // "hashchange" listener then shows the new page.
      const tap = taps[each.name];
      if (tap) each.on(CLICK, () => tap(each));
      else if (each.name.startsWith('#')) each.on(CLICK, () => location.assign(each.name));
    }
    // Only stored here, because `show` calls it after the sheet has been added to the root.
    this.ready = () => inside && ready?.(inside);
    return sheet;
  }

  /**
   * Goes through `GalleryContent.prefab`, so the pictures in the drafts are loaded before the
   * nodes are created. With `content`, the root scrolls this draft, which must be among the
   * descendants of `children`.
   */
  private async make(children: readonly NodeDraft[], content?: NodeDraft): Promise<Node> {
    const root = node('stage', {}, content ? [part(ScrollView, { content })] : [], children);
    return instantiate(await this.shelf.prefab('gallery', root));
  }
}

const nextFrame = () => new Promise((done) => requestAnimationFrame(done));

/** Draws the page once, so that the browser loads the fonts of its texts, and again when they are loaded. */
async function drawTexts(): Promise<void> {
  await nextFrame();
  await nextFrame();
  // Without the frames before it, this promise could already be fulfilled, because the browser
  // starts to load a font only when a text uses it.
  await document.fonts.ready;
  await nextFrame();
}

async function open(): Promise<void> {
  const host = await WebHost.open({
    frame: element('game'),
    background: color.milk1,
    fonts: '/fonts',
    bundles: '/assets/',
    storePrefix: 'gallery.',
  });
  engine.boot(host);
  // Loads all pictures of a prefab before it is shown. The game loads some of them when they are drawn.
  engine.assets.pages.postponesLate = false;
  Object.assign(window, { game: new GameHandle(host) });
  const gallery = new Gallery(await GalleryContent.open());
  new FrameLoop().start();
  // Runs for each new address and for each new size, because the sheets and backgrounds are laid
  // out for the current size of the root.
  const follow = async (): Promise<void> => {
    const address = location.hash.slice(1);
    Object.assign(window, { shown: undefined });
    element('message').textContent = '';
    try {
      await gallery.show(address);
    } catch (error) {
      console.error(error);
      element('message').textContent = String(error);
    }
    // Also runs after an error, so that a script waiting for `shown` goes on and can read the
    // message.
    await drawTexts();
    Object.assign(window, { shown: address });
  };
  window.addEventListener('hashchange', follow);
  engine.events.on('resize', follow);
  await follow();
}

open().catch((error: unknown) => {
  console.error(error);
  element('message').textContent = String(error);
  Object.assign(window, { shown: '' });
});
