import type { SpriteFrame } from '#engine/assets/assets';
import { Question } from '#framework/Question';

/** The picture of a piece of the jigsaw, 0 for the one that fits everywhere; its event answers. */
export const loadPiecePicture = new Question<[piece: number], Promise<SpriteFrame | undefined> | undefined>(undefined);
