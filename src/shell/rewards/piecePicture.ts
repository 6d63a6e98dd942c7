import type { SpriteFrame } from '#engine/assets/assets';
import { Question } from '#framework/hooks/Question';

/** Asks the jigsaw event for the picture of a piece. 0 is the universal piece. */
export const loadPiecePicture = new Question<[piece: number], Promise<SpriteFrame | undefined> | undefined>(undefined);
