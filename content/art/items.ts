// Things of the board that are drawn, since no emoji shows them: the last part of an item's `iconRes` names them.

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
