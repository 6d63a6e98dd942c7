/**
 * Returns false if the tutorial can't start now. Otherwise returns true, or the ID of the step with which the tutorial
 * continues.
 */
export type Checker = (name: string) => boolean | string;

export interface Guide {
  /** ID of the tutorial's first step, which is a row of the table "guides". */
  readonly row: string;
  readonly check: Checker;
  /** True if the tutorial can start again after the player has left it. */
  readonly canRestart?: boolean;
}

const guides = new Map<string, Guide>();

/**
 * Registers a tutorial. `startGuide('checkCandyMatchGuide')` starts the tutorial "CandyMatchChecker" if `check` allows
 * it. Don't change the names, because saves contain them.
 */
export function registerGuide(
  name: string,
  row: string,
  check: Checker,
  { canRestart = false }: Pick<Guide, 'canRestart'> = {},
): void {
  if (guides.has(name)) throw new Error(`Two tutorials have the name "${name}".`);
  guides.set(name, { row, check, canRestart });
}

export const guideByName = (name: string): Guide | undefined => guides.get(name);
