/** The rate at which a sound plays so many semitones higher. */
export const pitch = (semitones: number): number => 2 ** (semitones / 12);

/** Steps by which a fourth from C or F stays among the notes that all sounds of the game sing. */
const STEPS = [0, 2, 7, 9, 12] as const;

/** For things that land one after another: the last one sounds an octave above the first. */
export function risingPitch(index: number, count: number): number {
  const step = Math.round((index / Math.max(1, count - 1)) * (STEPS.length - 1));
  return pitch(STEPS[step] ?? 0);
}
