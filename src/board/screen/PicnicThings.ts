import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

const PATH = 'remote/-theme/picnic/beside';
/** From this width of the screen on there is room beside the board. */
const WIDE = 960;
/** Over the cloth, which is the screen's first node, and under all else. */
const ON_CLOTH = 1;

/** A hat and a snack on the cloth beside the board. Only wide screens load them; the board's screen owns them. */
export class PicnicThings {
  private shown: Node | undefined;
  private loading = false;
  private hasGone = false;

  constructor(private readonly screen: Node) {}

  /** Also after the screen has changed its shape. */
  async follow(): Promise<void> {
    const isWide = engine.screen.visibleSize.width >= WIDE;
    if (this.shown) this.shown.active = isWide;
    if (!isWide || this.shown || this.loading || this.hasGone) return;
    this.loading = true;
    const assets = Entry.getManager(AssetsManager);
    try {
      const prefab = await assets?.loadPrefabAsync(PATH);
      if (prefab && this.hasGone) assets?.releaseAsset(PATH, 'prefab');
      else if (prefab) {
        this.shown = instantiate(prefab);
        this.screen.addChild(this.shown, ON_CLOTH);
      }
    } catch (error) {
      Logger.info('The cloth beside the board stays empty.', error);
    }
    this.loading = false;
  }

  release(): void {
    this.hasGone = true;
    if (!this.shown) return;
    this.shown.destroy();
    this.shown = undefined;
    Entry.getManager(AssetsManager)?.releaseAsset(PATH, 'prefab');
  }
}
