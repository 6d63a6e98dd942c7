/**
 * Returns a random choice by weight. `roll` is a random number of at least 0 and below 1. undefined if all weights are
 * 0.
 */
export function pick<T>(choices: readonly T[], weightOf: (choice: T) => number, roll: number): T | undefined {
  let at = roll * choices.reduce((sum, choice) => sum + weightOf(choice), 0);
  return choices.find((choice) => {
    at -= weightOf(choice);
    return at < 0;
  });
}
