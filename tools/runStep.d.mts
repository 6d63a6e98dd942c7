/**
 * Gives TypeScript code the types of `runStep` in runStep.mjs.
 */
export function runStep(
  command: string,
  args: readonly string[],
  options: { readonly priority?: number; readonly maxSilenceMs: number },
): Promise<{ readonly passed: boolean; readonly text: string }>;
