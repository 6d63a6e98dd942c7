import { Entry } from '#framework/Entry';

/** The shell as start-up needs it; a feature that is not in the game answers neutrally. */
export interface TabBar {
  readonly isInCupModule: boolean;
  readonly isInMainModule: boolean;
  chooseModule(): void;
  warmUp(): void;
}

export const tabBar = (): TabBar | undefined => Entry.getManagerByName<TabBar>('TabBarManager');

export const inCupModule = (): boolean => tabBar()?.isInCupModule ?? false;

/** Calls an operation of a controller, if both are in the game. */
export function ask<Answer>(controller: string, operation: string, ...args: readonly unknown[]): Answer | undefined {
  const found = Entry.getController<Record<string, unknown>>(controller);
  const run = found?.[operation];
  return typeof run === 'function' ? (run.apply(found, args) as Answer) : undefined;
}
