/**
 * Prints what is being measured, because all measurements take a quarter of an hour. It uses stderr, because programs
 * may read the results from stdout.
 */
export const logProgress = (what: string): void => console.error(`Measuring ${what}…`);
