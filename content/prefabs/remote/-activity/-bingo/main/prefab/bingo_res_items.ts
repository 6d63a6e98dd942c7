import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../../../kit/cells';
import { picture } from '../../../../../kit/picture';

const SYMBOL_SIDE = 78;

/** The cell of one symbol in a row of the bingo page. */
const parts = [
  picture('ground', 'want', { size: [SYMBOL_SIDE, SYMBOL_SIDE] }),
  node('icon2', { size: [62, 62] }, [part(Sprite)]),
  node('icon1', { size: [68, 68], active: false }, [part(Sprite)]),
  node('spine', { active: false }, [
    part(Skeleton, { data: asset('spine', 'remote/-activity/-bingo/main/spine/hit') }),
  ]),
];

export default node('bingo_res_items', { size: [SYMBOL_SIDE, SYMBOL_SIDE] }, [lookUp(parts)], parts);
