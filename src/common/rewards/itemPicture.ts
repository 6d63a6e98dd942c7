import type { SpriteFrame } from '#engine/assets/assets';
import { Question } from '#framework/Question';

/** Loads the picture of a merge item. The board attaches the loading function. */
export const loadItemPicture = new Question<[itemId: string], Promise<SpriteFrame> | undefined>(undefined);
