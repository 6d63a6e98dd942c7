import { prefabsOf } from '../../../../../kit/cardScreens';
import { cat, fish } from '../../../../../kit/hungryCat';
import { passScreen } from '../../../../../kit/passScreen';

/** The pass of the hungry cat. Fish that the player feeds to the cat give points. */
export default passScreen('pet_pass_card_view', {
  title: '小鱼干手册',
  host: cat('cat', 'RightIconIdle', { at: [-226, -290], scale: 0.74 }),
  colours: [0xbdf0dc, 0x6cc9b4],
  points: fish,
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  assets: { prefabs: prefabsOf('remote/-pet/-passcard/main/prefab', ['item', 'bgitem', 'bgitem2']) },
});
