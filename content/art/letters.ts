// Bitmap fonts for numbers and signs that change often. The letters are in the same texture as the pictures around
// them, so that the renderer can draw both in one call.
import { COMMON } from './pictures';

export interface LettersPlan {
  /** Path of the atlas whose texture pages contain the letters. */
  readonly on: string;
  /** Font size in design pixels. */
  readonly size: number;
  readonly letters: string;
  /**
   * Outline colour. Letters with an outline are white. Without an outline, the label sets the colour of the letters.
   */
  readonly outline?: string;
  /** Characters that are shown as another character. */
  readonly shows?: Readonly<Record<string, string>>;
}

const numbers = '0123456789+-x/:.,%';
const plain = (): LettersPlan => ({ on: COMMON, size: 40, letters: `${numbers}−×?!¥KMBVhms` });
const plan = (outline: string, on = COMMON): LettersPlan => ({ on, size: 40, letters: `${numbers}¥`, outline });
const BINGO = 'remote/-activity/-bingo/main/textures/texture';
const DAILY = 'remote/-activity/-mainLineBp/passcard/textures/daily';

export const bitmapFonts: { readonly [path: string]: LettersPlan } = {
  'gameassets/common-5/digits': plain(),
  'gameassets/common-5/digits-ink': plan('#4A2A3C'),
  // Font for the number of times that a row of the bingo page was filled, such as "×2".
  'remote/-activity/-bingo/main/fonts/times': { ...plan('#4A2A3C', BINGO), shows: { '/': '×' } },
  // Fonts for the three types of daily tasks. They are loaded with the tasks, but no label uses them.
  'remote/-activity/-mainLineBp/passcard/fonts/normalTask-export': plan('#B0683A', DAILY),
  'remote/-activity/-mainLineBp/passcard/fonts/fixedTask-export': plan('#7B4FC0', DAILY),
  'remote/-activity/-mainLineBp/passcard/fonts/highLevelTask-export': plan('#9A4E12', DAILY),
};
