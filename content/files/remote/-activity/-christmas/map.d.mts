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

/** Routes in the format of the Tiled map editor, by file name. */
declare const maps: Readonly<Record<string, { readonly layers: readonly [Layer] }>>;
export default maps;
