/** Maximum number of stored wishes. Older ones are deleted. */
const MAX_RECORDS = 30;

/**
 * A past wish. The save stores it as "<given card>-<given card>-<given card>-<1 if granted>-<received card>-<Unix
 * time>".
 */
export interface WishRecord {
  /** Ids of the three given cards. */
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

/** Returns the records with the new wish at the end. Removes the oldest record if there are too many. */
export const addWish = (records: readonly string[], wish: WishRecord): string[] => [
  ...records.slice(1 - MAX_RECORDS),
  writeWish(wish),
];
