export const RATE: number;
export function mix(layers: readonly unknown[], loop?: number | boolean): Float32Array;
/** Brings a sound to its role's loudness, room and length. */
export function finish(sound: Float32Array, recipe: object): Float32Array;
/** LUFS, of the loudest 0.4 s or of the whole. */
export function loudness(sound: Float32Array, whole?: boolean): number;
export function peak(sound: Float32Array): number;
