import { openMachine } from 'virtual:machine';

/** The runtime for which this build was made, adapted to the interface `Machine`. */
export const machine = openMachine(RUNTIME);
