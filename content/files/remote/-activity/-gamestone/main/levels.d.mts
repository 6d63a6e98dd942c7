/** Maps of the gem mine event, by file name. */
declare const maps: Readonly<
  Record<
    string,
    {
      readonly ground: { readonly data: readonly number[] };
      readonly stones: readonly {
        readonly id: string;
        readonly occupy: readonly number[];
        readonly image: string;
        readonly anchorX: number;
        readonly anchorY: number;
        readonly rotate: number;
      }[];
    }
  >
>;
export default maps;
