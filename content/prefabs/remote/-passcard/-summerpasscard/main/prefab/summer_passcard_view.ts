import { asset } from '#engine/prefab/builder';
import { adaptToCup, EXAMPLE_CUP_NAME, firstCupPoint } from '../../../../../kit/cups';
import { passScreen } from '../../../../../kit/passScreen';

const folder = 'remote/-passcard/-summerpasscard/main/prefab';

/** The pass of a cup. Code sets the name of the cup and the picture of its points. */
export default adaptToCup(
  passScreen('summer_passcard_view', {
    title: EXAMPLE_CUP_NAME,
    host: 'remote/tasknpcspine-j/NPC10',
    colours: [0xe4f7ff, 0x7fd6ef],
    points: firstCupPoint,
    names: ['免费', '银卡', '金卡'],
    prices: ['￥12', '￥25'],
    counts: false,
    assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
  }),
);
