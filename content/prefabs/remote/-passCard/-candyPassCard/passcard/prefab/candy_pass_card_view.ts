import { asset } from '#engine/prefab/builder';
import { townArt as art } from '../../../../../kit/candyTown';
import { passScreen } from '../../../../../kit/passScreen';

const folder = 'remote/-passCard/-candyPassCard/passcard/prefab';

/** The pass of the candy town event. Candies that the player earns on the board are its points. */
export default passScreen('candy_pass_card_view', {
  title: '糖果手册',
  host: 'remote/tasknpcspine-j/NPC5',
  colours: [0xffe0ec, 0xff9fc0],
  points: art.frame('candy'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
