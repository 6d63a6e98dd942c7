import { openMachine } from 'virtual:machine';

/** The calls of the runtime for which this build was made. */
export const machine = openMachine(RUNTIME);
