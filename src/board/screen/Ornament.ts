import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/** A decoration that is loaded when `hasSpace()` returns true for the first time. */
export class Ornament {
  private template: RetriedAsset<'prefab'> | undefined;
  private node: Node | undefined;
  private isReleased = false;

  constructor(
    /** Path of the prefab. */
    private readonly path: string,
    private readonly parent: Node,
    /** Index among the children of `parent`. */
    private readonly order: number,
    private readonly hasSpace: () => boolean,
  ) {}

  /** Shows or hides the decoration. Call it again when the result of `hasSpace()` may have changed. */
  async update(): Promise<void> {
    const hasSpace = this.hasSpace();
    if (this.node) this.node.active = hasSpace;
    if (!hasSpace || this.template || this.isReleased) return;
    this.template = new RetriedAsset('prefab', this.path);
    const prefab = await this.template.load();
    if (!prefab) return;
    this.node = instantiate(prefab);
    this.node.active = this.hasSpace();
    this.parent.addChild(this.node, this.order);
  }

  release(): void {
    this.isReleased = true;
    this.node?.destroy();
    this.node = undefined;
    this.template?.release();
  }
}
