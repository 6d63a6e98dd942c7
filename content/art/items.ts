// Drawn pictures of items, by the last part of the column `iconRes`. Most items are not listed here, and show an emoji.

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
