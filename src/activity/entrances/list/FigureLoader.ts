import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/** Loads skeletons for one node. If several are requested, only the last one is shown. */
export class FigureLoader {
  private file: RetriedAsset<'spine'> | undefined;

  constructor(private readonly node: Node) {}

  /** True if the skeleton that was requested last is loaded and shown. */
  get isVisible(): boolean {
    return this.node.active;
  }

  /**
   * Shows a skeleton with an animation. Resolves to false if the skeleton could not be loaded or is no longer needed.
   */
  async show(path: string, animation: string): Promise<boolean> {
    const skeleton = await this.load(path);
    if (!skeleton) return false;
    if (skeleton.animation !== animation) skeleton.setAnimation(animation, true);
    this.node.active = true;
    return true;
  }

  /** Loads a skeleton, but does not show the node. The current skeleton is not loaded again. */
  async load(path: string): Promise<Skeleton | undefined> {
    if (path !== this.file?.path) this.clear();
    this.file ??= new RetriedAsset('spine', path);
    const { file } = this;
    const data = await file.load();
    if (!data || file !== this.file || !this.node.isValid) return undefined;
    const skeleton = this.node.getComponent(Skeleton);
    if (skeleton) skeleton.data = data;
    return skeleton;
  }

  /**
   * Resolves when the skeleton is loaded or the first attempt has failed. After a failure, loading continues in the
   * background.
   */
  async firstAttempt(path: string): Promise<void> {
    void this.load(path);
    await this.file?.firstAttempt();
  }

  clear(): void {
    const { file, node } = this;
    this.file = undefined;
    if (node.isValid) {
      node.active = false;
      const skeleton = node.getComponent(Skeleton);
      if (skeleton) skeleton.data = undefined;
    }
    file?.release();
  }
}
