import { Question } from '#framework/Question';
import type { TabBarViewController } from './TabBarViewController';

/**
 * Returns the board page of the main game or of the cups, whichever the player is in. The board attaches the answer.
 */
export const boardPage = new Question<[], TabBarViewController | undefined>(undefined);
