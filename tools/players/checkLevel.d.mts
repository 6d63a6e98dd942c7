/** Throws for a level that nobody can reach, and names those that one can. */
export function checkLevel(level: number): void;
