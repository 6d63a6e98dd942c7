import type { PrefabData } from '../prefab/PrefabData';
import { Asset } from './Asset';

/** A picture file as the host keeps it; many frames share one. */
export interface TexturePage {
  readonly width: number;
  readonly height: number;
  /** The host's own texture; none in tests, and none before a late file has come. */
  readonly image: unknown;
  /** Only late files: brings the texture, and says when it is there. */
  fetch?(onLoaded?: () => void): Promise<void>;
}

/** Borders that keep their size when the picture stretches, in design units. */
export interface Slice {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface FrameShape {
  /** The pixels on the page, y down. */
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  /** Pixels for one design unit. */
  readonly resolution: number;
  /** Where the trimmed pixels stand in the whole picture, from its top left, in pixels. */
  readonly trimX: number;
  readonly trimY: number;
  /** The whole picture in pixels. */
  readonly fullWidth: number;
  readonly fullHeight: number;
  readonly slice?: Slice;
}

/** One picture, alone or cut from an atlas page. */
export class SpriteFrame extends Asset {
  readonly kind = 'spriteFrame';
  private atlas: SpriteAtlas | undefined;

  constructor(
    path: string,
    readonly page: TexturePage,
    readonly shape: FrameShape,
    /** The name by which its atlas knows it. */
    readonly frameName = path.replace(/\/spriteFrame$/, '').replace(/^.*\//, ''),
  ) {
    super(path);
  }

  override get name(): string {
    return this.frameName;
  }

  /** Pictures of an atlas live and die with it: their references are the atlas's. */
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

  /** Design units, with the trimmed border. */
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

  /** Frame names may hold "/" and "_"; a missing one gives nothing. */
  getSpriteFrame(name: string): SpriteFrame | undefined {
    return this.frames.get(name);
  }

  get frameNames(): readonly string[] {
    return [...this.frames.keys()];
  }
}

/** A stored node template. */
export class Prefab extends Asset {
  readonly kind = 'prefab';

  constructor(
    path: string,
    readonly data: PrefabData,
    /** What its components refer to, by "<kind>:<path>"; loaded with it. */
    readonly references: ReadonlyMap<string, Asset> = new Map(),
  ) {
    super(path);
    for (const asset of references.values()) asset.addRef();
    this.whenFreed(() => {
      for (const asset of references.values()) asset.decRef();
    });
  }
}

/** A scene is a prefab whose root becomes the scene. */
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
    /** Seconds. */
    readonly duration: number,
    /** The host's decoded sound. */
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
  /** Seconds. */
  readonly duration: number;
  readonly events: readonly { readonly time: number; readonly name: string }[];
}

/** Skeleton data: what the game must know of it, and what the host draws. */
export class SpineData extends Asset {
  readonly kind = 'spine';

  constructor(
    path: string,
    readonly animations: ReadonlyMap<string, SpineAnimation>,
    readonly skins: readonly string[],
    /** The host's own skeleton; none in tests. */
    readonly skeleton: unknown,
  ) {
    super(path);
  }
}

/** Drawn letters in an atlas page; used for digits and texts that change often. */
export class BitmapFont extends Asset {
  readonly kind = 'font';

  constructor(
    path: string,
    /** The size at which `advance` and `lineHeight` are given. */
    readonly size: number,
    readonly lineHeight: number,
    readonly advance: ReadonlyMap<string, number>,
    /** What the renderer cuts the letters from: { font: StoredFont, pages: TexturePage[] }. */
    readonly data: unknown,
  ) {
    super(path);
  }
}

/** What a load of each kind gives. */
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
