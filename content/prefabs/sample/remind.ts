// The window with the last chance to buy a pass. The default export is for a player who has not bought any track.
import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { frame } from '../kit/picture';
import { lastOffer, type OfferedReward } from '../kit/remind';

const item = (name: string) =>
  asset('spriteFrame', atlasFrame('remote/-merge/init/icon_merge_items', `${name.split('_')[1]}/${name}`));

const gold: readonly OfferedReward[] = [
  [frame('res_1'), 1240],
  [frame('res_2'), 310],
  [item('item_gift_1f964'), 6],
  [item('item_gift_1f31f'), 4],
  [item('item_gift_1f4ec'), 5],
  [item('item_gift_1f38a'), 4],
  [item('item_gift_1f37f'), 3],
  [item('item_gift_1f4e6-x3'), 2],
  [item('item_prop_23f0'), 2],
  [item('item_prop_1fa84'), 1],
];

/** The last chance to buy the highest track of a pass, for a player who already has the middle track. */
export const single = lastOffer('remind', { high: gold });

export default lastOffer('remind', {
  both: true,
  middle: [
    [frame('res_1'), 620],
    [frame('res_2'), 145],
    [item('item_gift_1f964'), 3],
    [item('item_gift_1f4ec'), 2],
  ],
  high: gold.slice(0, 4),
});
