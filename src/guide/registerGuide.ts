/** Whether a guide may start now; a row's id where it is to go on there. */
export type Checker = (name: string) => boolean | string;

export interface Guide {
  /** Its first row in the table of guides. */
  readonly row: string;
  readonly check: Checker;
  /** Whoever leaves in the middle of it meets it again at his next visit. */
  readonly comesBack?: boolean;
}

const guides = new Map<string, Guide>();

/**
 * Adds a guide. Its feature calls this as it loads, and offers the guide by `startGuide('checkCandyMatchGuide')` when
 * the moment has come for "CandyMatchChecker". Saves remember the names: they stay as they are.
 */
export function registerGuide(
  name: string,
  row: string,
  check: Checker,
  { comesBack = false }: Pick<Guide, 'comesBack'> = {},
): void {
  if (guides.has(name)) throw new Error(`Two guides are called "${name}".`);
  guides.set(name, { row, check, comesBack });
}

export const guideByName = (name: string): Guide | undefined => guides.get(name);
