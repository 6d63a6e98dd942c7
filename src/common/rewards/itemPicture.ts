import type { SpriteFrame } from '#engine/assets/assets';
import { Question } from '#framework/Question';

/** The picture of a merge item, with its whole atlas; the board answers. */
export const loadItemPicture = new Question<[itemId: string], Promise<SpriteFrame> | undefined>(undefined);
