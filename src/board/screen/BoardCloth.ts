import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

export const prefabPathForTheme = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;

/** Told once: the plain cloth does as well, and events ask for theirs all the time. */
const missed = new Set<string>();

/** The cloth under a board: the one of the chosen theme lies over the plain one. */
export class BoardCloth {
  private current = '';
  private shown: Node | undefined;

  constructor(private readonly ground: Node) {}

  /** Without a name the plain one shows. */
  async lay(name: string): Promise<void> {
    if (name === this.current) return;
    this.release();
    this.current = name;
    if (!name) return;
    const assets = Entry.getManager(AssetsManager);
    const path = prefabPathForTheme(name);
    try {
      const prefab = await assets?.loadPrefabAsync(path);
      if (!prefab) return;
      if (this.current !== name || this.shown || !this.ground.isValid) {
        assets?.releaseAsset(path, 'prefab');
        return;
      }
      this.shown = instantiate(prefab);
      this.ground.addChild(this.shown);
    } catch (error) {
      // The next wish for it tries again.
      if (this.current === name) this.current = '';
      if (!missed.has(name)) Logger.warn(`The board theme "${name}" did not come; the plain cloth stays.`, error);
      missed.add(name);
    }
  }

  release(): void {
    const { shown, current } = this;
    this.shown = undefined;
    this.current = '';
    if (!shown) return;
    shown.destroy();
    Entry.getManager(AssetsManager)?.releaseAsset(prefabPathForTheme(current), 'prefab');
  }
}
