interface Layer {
  readonly type: string;
  readonly name: string;
  readonly objects: readonly {
    readonly name: string;
    readonly x: number;
    readonly y: number;
    readonly width: number;
    readonly height: number;
  }[];
}

/** Ways in the format of the Tiled map editor, by the names of their files. */
declare const maps: Readonly<Record<string, { readonly layers: readonly [Layer] }>>;
export default maps;
