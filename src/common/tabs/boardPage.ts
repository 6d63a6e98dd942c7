import { Question } from '#framework/hooks/Question';
import type { TabBarViewController } from './TabBarViewController';

/** Returns the board page of the current module: main game or cups. The board attaches this function. */
export const boardPage = new Question<[], TabBarViewController | undefined>(undefined);
