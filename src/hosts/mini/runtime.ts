import type { MiniGame } from './MiniGame';
import type { QuickGame } from './QuickGame';

/** The objects whose calls the machine offers; what the game makes by name finds them here. Filled before it starts. */
export const runtime: { game: MiniGame; quick: QuickGame } = { game: {}, quick: {} };
