import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { card } from '../../../../../kit/panels';
import { text, type } from '../../../../../kit/text';

const art = artOf('remote/-activity/-lover/common/texture');
const SIZE = [500, 76] as const;

/** A raffle ticket with its number. */
export default node(
  'raffle_item',
  { size: SIZE },
  [],
  [
    card('ground', { size: SIZE }),
    art.picture('ticket', 'ticket', { at: [-196, 2], scale: 0.62 }),
    text('text', '第 1 张　001204', { ...type.name, at: [24, 2], width: 380 }),
  ],
);
