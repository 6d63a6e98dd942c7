import type { Bundle } from '#engine/assets/Bundle';
import type { BundleInfo } from './BundleInfo';

/** A loaded bundle with the number of its users, such as loaded assets. */
export class AssetsBundle {
  /** True if this bundle counts as a user of the bundles that it depends on. */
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

  /** True if the bundle is in use. */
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
