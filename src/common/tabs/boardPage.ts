import { Question } from '#framework/Question';
import type { TabBarViewController } from './TabBarViewController';

/** The page of the board in the current module; the board answers. */
export const boardPage = new Question<[], TabBarViewController | undefined>(undefined);
