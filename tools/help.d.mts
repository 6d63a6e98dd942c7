/**
 * Declares the type of `helpOf` in help.mjs for TypeScript callers.
 */
export function helpOf(file: string): string;
