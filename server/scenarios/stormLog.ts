/** `npm run test:connection -- --log` tells what the game logs; of several players, who. */
export const stormLog =
  (...who: readonly string[]) =>
  (words: readonly unknown[]): void => {
    if (!process.env.STORM_LOG) return;
    const told = words.map((word) => (typeof word === 'string' ? word : JSON.stringify(word)?.slice(0, 200)));
    console.log(...who, ...told);
  };
