/** Prints what is being measured. It uses stderr, because programs may read the results from stdout. */
export const logProgress = (what: string): void => console.error(`Measuring ${what}…`);
