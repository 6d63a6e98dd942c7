/** Throws an error if no player can reach this level. The error names the possible levels. */
export function checkLevel(level: number): void;
