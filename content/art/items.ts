// Pictures of items for which there is no emoji, by the last part of the column `iconRes`.

import { fireflyItems } from './fireflies';
import { jigsawItems } from './jigsaw';
import { kitchenItems } from './kitchen';
import type { Picture } from './pictures';
import { scratchItems } from './scratchCards';

export const drawnItems: { readonly [name: string]: Picture } = {
  ...scratchItems,
  ...jigsawItems,
  ...kitchenItems,
  ...fireflyItems,
};
