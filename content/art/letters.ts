// Drawn letters for numbers and signs: they change often and must lie in the same picture as the things around them.
import { COMMON } from './pictures';

export interface LettersPlan {
  /** The atlas whose pages hold the letters. */
  readonly on: string;
  /** Design pixels. */
  readonly size: number;
  readonly letters: string;
  /** White letters in an outline of this colour; without one they take the colour of their label. */
  readonly outline?: string;
  /** Signs that show as another one. */
  readonly shows?: Readonly<Record<string, string>>;
}

const numbers = '0123456789+-x/:.,%';
const plain = (): LettersPlan => ({ on: COMMON, size: 40, letters: `${numbers}−×?!¥KMBVhms` });
const plan = (outline: string, on = COMMON): LettersPlan => ({ on, size: 40, letters: `${numbers}¥`, outline });
const BINGO = 'remote/-activity/-bingo/main/textures/texture';
const DAILY = 'remote/-activity/-mainLineBp/passcard/textures/daily';

/** By the path at which the game loads them. */
export const bitmapFonts: { readonly [path: string]: LettersPlan } = {
  'gameassets/common-5/digits': plain(),
  'gameassets/common-5/digits-ink': plan('#4A2A3C'),
  // How often a row has filled.
  'remote/-activity/-bingo/main/fonts/times': { ...plan('#4A2A3C', BINGO), shows: { '/': '×' } },
  // The points of the daily tasks, by their kind.
  'remote/-activity/-mainLineBp/passcard/fonts/normalTask-export': plan('#B0683A', DAILY),
  'remote/-activity/-mainLineBp/passcard/fonts/fixedTask-export': plan('#7B4FC0', DAILY),
  'remote/-activity/-mainLineBp/passcard/fonts/highLevelTask-export': plan('#9A4E12', DAILY),
};
