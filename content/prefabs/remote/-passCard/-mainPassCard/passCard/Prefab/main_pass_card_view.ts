import { asset } from '#engine/prefab/builder';
import { type PassScreen, passScreen } from '../../../../../kit/passScreen';
import { frame } from '../../../../../kit/picture';

const folder = 'remote/-passCard/-mainPassCard/passCard/Prefab';

export const gardenPass: PassScreen = {
  title: '花园茶会',
  host: 'gameassets/tasknpcspine-4/NPC1',
  points: frame('res_15'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  go: '去接单',
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
};

/** The page with the pass of the main board. */
export default passScreen('main_pass_card_view', gardenPass);
