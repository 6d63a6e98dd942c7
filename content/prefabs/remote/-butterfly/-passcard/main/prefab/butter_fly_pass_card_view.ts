import { prefabsOf } from '../../../../../kit/cardScreens';
import { boardFrame } from '../../../../../kit/cells';
import { passScreen } from '../../../../../kit/passScreen';

/** The pass of the butterfly event. Collected butterflies give its points. */
export default passScreen('butter_fly_pass_card_view', {
  title: '蝴蝶花园',
  host: 'remote/tasknpcspine-j/NPC5',
  colours: [0xbfe4ff, 0x7fb4ee],
  points: boardFrame('butterfly/whole'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  assets: { prefabs: prefabsOf('remote/-butterfly/-passcard/main/prefab', ['item', 'bgitem', 'bgitem2']) },
});
