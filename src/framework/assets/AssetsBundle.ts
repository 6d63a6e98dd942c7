import type { Bundle } from '#engine/assets/Bundle';
import type { BundleInfo } from './BundleInfo';

/** A loaded bundle and how many loads still count on it. */
export class AssetsBundle {
  /** Whether the bundles that it needs know of it. */
  holdsDependencies = false;
  private count = 0;

  constructor(
    readonly info: BundleInfo,
    readonly bundle: Bundle,
  ) {}

  get name(): string {
    return this.info.name;
  }

  get version(): string {
    return this.info.md5;
  }

  get refCount(): number {
    return this.count;
  }

  /** In use: it must not be unloaded. */
  get dirty(): boolean {
    return this.count > 0;
  }

  retain(): this {
    this.count++;
    return this;
  }

  release(): void {
    this.count = Math.max(0, this.count - 1);
  }

  releaseAll(): void {
    this.count = 0;
  }
}
