/**
 * Throws an error if no server runs at the address in `options.server`, or if another option cannot be combined with it.
 */
export function checkServer(options: Readonly<Record<string, unknown>>): Promise<void>;
