import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { keepAsking } from '#framework/keepAsking';

export const prefabPathForTheme = (name: string): string => `remote/-theme/-boardbg/${name}-5/theme`;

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
    const isWanted = () => this.current === name && !this.shown && this.ground.isValid;
    const prefab = await keepAsking(`The board theme "${name}"`, async () => assets?.loadPrefabAsync(path), isWanted);
    if (!prefab) return;
    if (!isWanted()) {
      assets?.releaseAsset(path, 'prefab');
      return;
    }
    this.shown = instantiate(prefab);
    this.ground.addChild(this.shown);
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
