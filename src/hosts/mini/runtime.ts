import type { MiniGame } from './MiniGame';
import type { QuickGame } from './QuickGame';

/**
 * The runtime's global object. `game` and `quick` are the same object, typed as a mini game and as a quick game. Set
 * before the game starts.
 */
export const runtime: { game: MiniGame; quick: QuickGame } = { game: {}, quick: {} };
