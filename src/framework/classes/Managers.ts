/** Types for `Entry.getManager('...')`. tools/classes.ts adds all managers, so that others need no import. */
// biome-ignore lint/suspicious/noEmptyInterface: generated code adds to it
export interface Managers {}
