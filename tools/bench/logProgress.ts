/** Names what is measured now: all of it takes a quarter of an hour. Beside the results, which programs may read. */
export const logProgress = (what: string): void => console.error(`Measuring ${what}…`);
