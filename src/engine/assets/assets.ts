import type { PrefabData } from '../prefab/PrefabData';
import { Asset } from './Asset';

/** A picture file. It can contain many sprite frames. */
export interface TexturePage {
  readonly width: number;
  readonly height: number;
  /** The host's texture. undefined until the file is loaded. */
  readonly image: unknown;
  /**
   * Loads a postponed file. Then calls `onLoaded`, unless the file was already loaded. Missing for files that are not
   * postponed.
   */
  fetch?(onLoaded?: () => void): Promise<void>;
}

/** Widths of the borders for nine-slice scaling, in design units. */
export interface Slice {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface FrameShape {
  /** Position and size of the frame in the picture file, in pixels. y grows downward. */
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /** Number of pixels in one design unit. */
  readonly resolution: number;
  /**
   * Width of the transparent border that the content build has removed on the left, in pixels. `trimY` is the same for
   * the top. 0 if nothing was removed.
   */
  readonly trimX: number;
  readonly trimY: number;
  /** Size of the original picture in pixels, including the removed borders. */
  readonly fullWidth: number;
  readonly fullHeight: number;
  readonly slice?: Slice;
}

/** A picture that can be shown: a whole file, or a part of one. */
export class SpriteFrame extends Asset {
  readonly kind = 'spriteFrame';
  private atlas: SpriteAtlas | undefined;

  constructor(
    path: string,
    readonly page: TexturePage,
    readonly shape: FrameShape,
    /** Name of the frame in its atlas. For a single picture, the last part of its path before "/spriteFrame". */
    readonly frameName = path.replace(/\/spriteFrame$/, '').replace(/^.*\//, ''),
  ) {
    super(path);
  }

  override get name(): string {
    return this.frameName;
  }

  /** Makes references to this frame count for its atlas. The frame and the atlas are freed together. */
  joinAtlas(atlas: SpriteAtlas): void {
    this.atlas = atlas;
    atlas.whenFreed(() => super.free());
  }

  override get refCount(): number {
    return this.atlas ? this.atlas.refCount : super.refCount;
  }

  override addRef(): this {
    if (!this.atlas) return super.addRef();
    this.atlas.addRef();
    return this;
  }

  override decRef(free = true): this {
    if (!this.atlas) return super.decRef(free);
    this.atlas.decRef(free);
    return this;
  }

  override free(): void {
    if (this.atlas) this.atlas.free();
    else super.free();
  }

  /** Width in design units, including the removed transparent borders. */
  get width(): number {
    return this.shape.fullWidth / this.shape.resolution;
  }

  get height(): number {
    return this.shape.fullHeight / this.shape.resolution;
  }
}

export class SpriteAtlas extends Asset {
  readonly kind = 'spriteAtlas';

  constructor(
    path: string,
    private readonly frames: ReadonlyMap<string, SpriteFrame>,
  ) {
    super(path);
    for (const frame of frames.values()) frame.joinAtlas(this);
  }

  /** Returns undefined if the atlas has no frame with this name. Names can contain "/". */
  getSpriteFrame(name: string): SpriteFrame | undefined {
    return this.frames.get(name);
  }

  get frameNames(): readonly string[] {
    return [...this.frames.keys()];
  }
}

/** A template for a tree of nodes. Create the nodes with `instantiate`. */
export class Prefab extends Asset {
  readonly kind = 'prefab';

  constructor(
    path: string,
    readonly data: PrefabData,
    /** The assets that the prefab uses, by "<kind>:<path>". They are loaded before the prefab. */
    readonly references: ReadonlyMap<string, Asset> = new Map(),
  ) {
    super(path);
    for (const asset of references.values()) asset.addRef();
    this.whenFreed(() => {
      for (const asset of references.values()) asset.decRef();
    });
  }
}

/** A prefab whose root node is used as a scene. */
export class SceneAsset extends Asset {
  readonly kind = 'scene';

  constructor(
    path: string,
    readonly prefab: Prefab,
  ) {
    super(path);
    prefab.addRef();
    this.whenFreed(() => prefab.decRef());
  }
}

export class AudioClip extends Asset {
  readonly kind = 'audio';

  constructor(
    path: string,
    /** Length of the sound in seconds. */
    readonly duration: number,
    /** The sound in the format of the host. */
    readonly data: unknown,
  ) {
    super(path);
  }
}

export class TextAsset extends Asset {
  readonly kind = 'text';

  constructor(
    path: string,
    readonly text: string,
  ) {
    super(path);
  }
}

export class JsonAsset extends Asset {
  readonly kind = 'json';

  constructor(
    path: string,
    readonly json: unknown,
  ) {
    super(path);
  }
}

export class BytesAsset extends Asset {
  readonly kind = 'bytes';

  constructor(
    path: string,
    readonly bytes: Uint8Array,
  ) {
    super(path);
  }

  buffer(): Uint8Array {
    return this.bytes;
  }
}

export interface SpineAnimation {
  readonly name: string;
  /** Length of the animation in seconds. */
  readonly duration: number;
  readonly events: readonly { readonly time: number; readonly name: string }[];
}

/** The animations and skins of a skeleton, and the host's object for drawing it. */
export class SpineData extends Asset {
  readonly kind = 'spine';

  constructor(
    path: string,
    readonly animations: ReadonlyMap<string, SpineAnimation>,
    readonly skins: readonly string[],
    /** The host's object for drawing the skeleton. */
    readonly skeleton: unknown,
  ) {
    super(path);
  }
}

/** A font whose letters are pictures. */
export class BitmapFont extends Asset {
  readonly kind = 'font';

  constructor(
    path: string,
    /** Font size for which `advance` and `lineHeight` are given. */
    readonly size: number,
    readonly lineHeight: number,
    readonly advance: ReadonlyMap<string, number>,
    /** Data for the renderer: { font: StoredFont, pages: TexturePage[] } */
    readonly data: unknown,
  ) {
    super(path);
  }
}

export interface AssetOfKind {
  prefab: Prefab;
  scene: SceneAsset;
  spriteAtlas: SpriteAtlas;
  spriteFrame: SpriteFrame;
  audio: AudioClip;
  text: TextAsset;
  json: JsonAsset;
  bytes: BytesAsset;
  spine: SpineData;
  font: BitmapFont;
}
