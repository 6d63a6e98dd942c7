import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { keepAsking } from '#framework/keepAsking';

/** Something pretty for screens of some shapes only: the others never load it. */
export class Ornament {
  private shown: Node | undefined;
  private loading = false;
  private hasGone = false;

  constructor(
    /** Its prefab. */
    private readonly path: string,
    private readonly ground: Node,
    /** Among the ground's children. */
    private readonly order: number,
    private readonly hasRoom: () => boolean,
  ) {}

  /** Also after the screen has changed its shape. */
  async follow(): Promise<void> {
    const hasRoom = this.hasRoom();
    if (this.shown) this.shown.active = hasRoom;
    if (!hasRoom || this.shown || this.loading || this.hasGone) return;
    this.loading = true;
    const assets = Entry.getManager(AssetsManager);
    const load = async () => assets?.loadPrefabAsync(this.path);
    const prefab = await keepAsking(`"${this.path}"`, load, () => !this.hasGone);
    this.loading = false;
    if (!prefab) return;
    if (this.hasGone) {
      assets?.releaseAsset(this.path, 'prefab');
      return;
    }
    this.shown = instantiate(prefab);
    this.shown.active = this.hasRoom();
    this.ground.addChild(this.shown, this.order);
  }

  release(): void {
    this.hasGone = true;
    if (!this.shown) return;
    this.shown.destroy();
    this.shown = undefined;
    Entry.getManager(AssetsManager)?.releaseAsset(this.path, 'prefab');
  }
}
