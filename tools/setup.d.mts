/**
 * Gives TypeScript callers the types of two functions in setup.mjs.
 */
export function buildContent(...options: string[]): void;
export function isVersionIn(range: string, version: string): boolean;
