/** What a story in the place of the first screen asks when it ends, as start-up does without one. */
interface StoryEnd {
  preloadGameNeedResources(): Promise<void>;
  mustLoadRoomAllResources(): Promise<void>;
  showViews(): Promise<void>;
  tryShowRoomPuzzle(): Promise<void> | undefined;
  afterShowViews(): void;
}

/** What start-up asks of the one game class, in the order in which it asks. */
export interface IGame extends Partial<StoryEnd> {
  /** The bundles are known: what everybody will wait for may begin to load. */
  loadAhead(): void;
  frontControllerNames(): readonly string[];
  /** Only when a notch is simulated. */
  simulateSafeArea(): void;
  prepare(): Promise<void>;
  customManagerNames(): readonly string[];
  /** The managers are there, and with them the save: brings the code of what else this player needs. */
  loadFeatures(): Promise<unknown>;
  controllerNames(): readonly string[];
  viewControllerNames(): readonly string[];
  /** The root view is chosen when this is over. */
  onLoadRootViewStart(): void | Promise<void>;
  rootViewController(): string;
  startGameLogic(): void;
}

export function implementIGame(object: object): object is IGame {
  const game = object as Partial<IGame>;
  return (
    Boolean(game.viewControllerNames && game.controllerNames && game.customManagerNames) &&
    typeof game.startGameLogic === 'function'
  );
}
