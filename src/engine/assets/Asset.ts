export const ASSET_KINDS = [
  'prefab',
  'spriteAtlas',
  'spriteFrame',
  'audio',
  'text',
  'json',
  'bytes',
  'spine',
  'font',
  'scene',
] as const;
export type AssetKind = (typeof ASSET_KINDS)[number];

/**
 * Base class for everything that is loaded from a bundle. It counts its references and is freed when the last one is
 * released.
 */
export abstract class Asset {
  abstract readonly kind: AssetKind;
  private holders = 0;
  private freed = false;
  private readonly freeCallbacks: (() => void)[] = [];

  constructor(
    /**
     * Name of the bundle and path in it, such as "resources/a/b". Pictures that are not from a bundle have another
     * text, such as their URL.
     */
    readonly path: string,
  ) {}

  /** The last part of `path`. */
  get name(): string {
    return this.path.slice(this.path.lastIndexOf('/') + 1);
  }

  get refCount(): number {
    return this.holders;
  }

  get isValid(): boolean {
    return !this.freed;
  }

  addRef(): this {
    this.holders++;
    return this;
  }

  /** Releases one reference. After the last one, the asset is freed, unless `free` is false. */
  decRef(free = true): this {
    this.holders = Math.max(0, this.holders - 1);
    if (free && this.holders === 0) this.free();
    return this;
  }

  /** Calls `run` when the asset is freed, for example to free the host's texture. */
  whenFreed(run: () => void): void {
    this.freeCallbacks.push(run);
  }

  free(): void {
    if (this.freed) return;
    this.freed = true;
    for (const run of this.freeCallbacks.splice(0)) run();
  }
}
