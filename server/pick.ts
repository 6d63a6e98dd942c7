/** One of them, each as likely as its weight says; `roll` goes from 0 to 1. Nothing where nothing has a weight. */
export function pick<T>(choices: readonly T[], weightOf: (choice: T) => number, roll: number): T | undefined {
  let at = roll * choices.reduce((sum, choice) => sum + weightOf(choice), 0);
  return choices.find((choice) => {
    at -= weightOf(choice);
    return at < 0;
  });
}
