/** Last steps of the start. The opening story and the puzzles of a room also call some of them. */
interface StoryEnd {
  preloadGameNeedResources(): Promise<void>;
  mustLoadRoomAllResources(): Promise<void>;
  showViews(): Promise<void>;
  tryShowRoomPuzzle(): Promise<void> | undefined;
  afterShowViews(): void;
}

/** Functions of the game class that are called when the game starts. */
export interface IGame extends Partial<StoryEnd> {
  /** Called when the lists of bundles are loaded. Starts to load files that `prepare` needs. */
  loadAhead(): void;
  frontControllerNames(): readonly string[];
  /** Called only if a notch is simulated. */
  simulateSafeArea(): void;
  prepare(): Promise<void>;
  customManagerNames(): readonly string[];
  /** Called when the save is loaded. Downloads the features that this player needs. */
  loadFeatures(): Promise<unknown>;
  controllerNames(): readonly string[];
  viewControllerNames(): readonly string[];
  /** Names of managers and controllers that are in no other list, but may be loaded later. */
  laterNames(): readonly string[];
  /** Called directly before `rootViewController`. */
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
