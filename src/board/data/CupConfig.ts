import { CupId } from '../items/itemRows';

/** The colours of a cup's board: six hexadecimal digits each. */
export interface CupBoardConfig {
  readonly bgColor: string;
  readonly gridColors: readonly [string, string];
}

/** Every cup that can be played needs an entry. */
export const CupConfig = {
  CupBoardConfigMap: new Map<string, CupBoardConfig>([
    [CupId.SUMMER, { bgColor: '38bcd7', gridColors: ['6ad8f1', '70def7'] }],
  ]),
};
