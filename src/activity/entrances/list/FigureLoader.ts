import { Skeleton } from '#engine/components/Skeleton';
import type { Node } from '#engine/Node';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/** Loads figures for the skeleton of one node: only the latest wish shows, and each is given back once. */
export class FigureLoader {
  private file: RetriedAsset<'spine'> | undefined;

  constructor(private readonly node: Node) {}

  /** True when it shows. */
  async show(path: string, animation: string): Promise<boolean> {
    const skeleton = await this.load(path);
    if (!skeleton) return false;
    if (skeleton.animation !== animation) skeleton.setAnimation(animation, true);
    this.node.active = true;
    return true;
  }

  /** The skeleton as soon as it wears the figure, for whoever plays it himself. The same file is not loaded again. */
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

  /** For flows that wait: ends when the skeleton wears the figure, or that has failed once. */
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
