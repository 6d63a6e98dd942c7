/** A table's rows by its columns, as they stand in its file. */
export type Tables = Readonly<Record<string, readonly Readonly<Record<string, string>>[]>>;

export function load(): Tables;
