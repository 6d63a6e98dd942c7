/** Throws an error if no player can reach such a high level. The error names the possible levels. */
export function checkLevel(level: number): void;
