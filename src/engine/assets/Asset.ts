/** The kinds of assets that can be asked for by path. */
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

/** Something loaded from a bundle. Whoever keeps it counts a reference; at 0 it is freed. */
export abstract class Asset {
  abstract readonly kind: AssetKind;
  private holders = 0;
  private freed = false;
  private readonly freeCallbacks: (() => void)[] = [];

  constructor(
    /** The path by which the game asks for it. */
    readonly path: string,
  ) {}

  /** The last part of the path. */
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

  /** Gives one reference back; the last one frees the asset unless the caller wants to keep it for now. */
  decRef(free = true): this {
    this.holders = Math.max(0, this.holders - 1);
    if (free && this.holders === 0) this.free();
    return this;
  }

  /** Runs when the asset is freed: the host lets go of its pictures and sounds here. */
  whenFreed(run: () => void): void {
    this.freeCallbacks.push(run);
  }

  free(): void {
    if (this.freed) return;
    this.freed = true;
    for (const run of this.freeCallbacks.splice(0)) run();
  }
}
