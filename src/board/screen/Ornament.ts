import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/** Something pretty for screens of some shapes only: the others never load it. */
export class Ornament {
  private template: RetriedAsset<'prefab'> | undefined;
  private shown: Node | undefined;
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
    if (!hasRoom || this.template || this.hasGone) return;
    this.template = new RetriedAsset('prefab', this.path);
    const prefab = await this.template.load();
    if (!prefab) return;
    this.shown = instantiate(prefab);
    this.shown.active = this.hasRoom();
    this.ground.addChild(this.shown, this.order);
  }

  release(): void {
    this.hasGone = true;
    this.shown?.destroy();
    this.shown = undefined;
    this.template?.release();
  }
}
