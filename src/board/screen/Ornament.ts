import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/** Something pretty for screens of some shapes only: the others never load it. */
export class Ornament {
  private template: RetriedAsset<'prefab'> | undefined;
  private node: Node | undefined;
  private isReleased = false;

  constructor(
    /** Its prefab. */
    private readonly path: string,
    private readonly ground: Node,
    /** Among the ground's children. */
    private readonly order: number,
    private readonly hasRoom: () => boolean,
  ) {}

  /** Also after the screen has changed its shape. */
  async update(): Promise<void> {
    const hasRoom = this.hasRoom();
    if (this.node) this.node.active = hasRoom;
    if (!hasRoom || this.template || this.isReleased) return;
    this.template = new RetriedAsset('prefab', this.path);
    const prefab = await this.template.load();
    if (!prefab) return;
    this.node = instantiate(prefab);
    this.node.active = this.hasRoom();
    this.ground.addChild(this.node, this.order);
  }

  release(): void {
    this.isReleased = true;
    this.node?.destroy();
    this.node = undefined;
    this.template?.release();
  }
}
