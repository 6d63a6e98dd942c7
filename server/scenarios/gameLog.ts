/**
 * Returns a function that prints the game's log if `npm run test:connection -- --log` is used. `who` names the player
 * if there are several.
 */
export const gameLog =
  (...who: readonly string[]) =>
  (words: readonly unknown[]): void => {
    if (!process.env.STORM_LOG) return;
    const texts = words.map((word) => (typeof word === 'string' ? word : JSON.stringify(word)?.slice(0, 200)));
    console.log(...who, ...texts);
  };
