/** Returns the playback rate that makes a sound `semitones` higher. */
export const pitch = (semitones: number): number => 2 ** (semitones / 12);

/** Semitones above the original pitch, from the first to the last sound of a series. */
const SEMITONES = [0, 2, 7, 9, 12] as const;

/**
 * Returns the playback rate for the sound at `index` in a series of `count` sounds. From the first to the last sound,
 * the pitch rises by an octave.
 */
export function risingPitch(index: number, count: number): number {
  const step = Math.round((index / Math.max(1, count - 1)) * (SEMITONES.length - 1));
  return pitch(SEMITONES[step] ?? 0);
}
