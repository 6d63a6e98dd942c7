import type { SpriteFrame } from '#engine/assets/assets';
import { Question } from '#framework/hooks/Question';

/**
 * Asks the board for the picture of an item. Returns undefined if the board has not attached its loading function yet.
 */
export const loadItemPicture = new Question<[itemId: string], Promise<SpriteFrame> | undefined>(undefined);
