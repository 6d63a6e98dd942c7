/** Older wishes are forgotten. */
const MOST = 30;

/** One wish of the past, as the save keeps it: "<card>-<card>-<card>-<came true>-<card that came>-<seconds>". */
export interface WishRecord {
  /** Ids of the three cards that were given. */
  readonly materials: readonly string[];
  readonly isGranted: boolean;
  readonly cardId: string;
  readonly time: number;
}

export const writeWish = ({ materials, isGranted, cardId, time }: WishRecord): string =>
  [...materials, isGranted ? 1 : 0, cardId, time].join('-');

export function readWish(text: string): WishRecord {
  const fields = text.split('-');
  const [granted = '', cardId = '', time = ''] = fields.slice(3);
  return {
    materials: fields.slice(0, 3),
    isGranted: Number.parseInt(granted, 10) === 1,
    cardId,
    time: Number.parseInt(time, 10) || 0,
  };
}

/** The newest stands last. */
export const withWish = (records: readonly string[], wish: WishRecord): string[] => [
  ...records.slice(1 - MOST),
  writeWish(wish),
];
