export const RATE: number;
export function mix(layers: readonly unknown[], loop?: number | boolean): Float32Array;
/** Gives a raw sound the loudness, reverb and maximum length of its recipe. */
export function finish(sound: Float32Array, recipe: object): Float32Array;
/** Returns the loudness in LUFS, of the loudest 0.4 s or of the whole sound. */
export function loudness(sound: Float32Array, whole?: boolean): number;
export function peak(sound: Float32Array): number;
