import { eventWindow } from '../../../../../kit/event';
import { picture } from '../../../../../kit/picture';
import { actor } from '../../../../../kit/stage';
import { signArt, whipArt } from '../../../../../kit/zodiac';

/** The invitation to the zodiac event. */
export default eventWindow('years_eve_enter_view', {
  title: '生肖祈愿',
  stage: [
    picture('shine', 'glow', { size: [520, 300] }),
    whipArt.picture('lantern1', 'lantern', { at: [-100, 70], scale: 0.6 }),
    whipArt.picture('lantern2', 'lantern', { at: [100, 70], scale: 0.6 }),
    signArt.picture('sign1', 'z2110005', { at: [0, 34] }),
    signArt.picture('sign2', 'z2110003', { at: [-78, -62], scale: 0.7 }),
    signArt.picture('sign3', 'z2110004', { at: [78, -62], scale: 0.7 }),
    whipArt.picture('banger', 'banger', { at: [0, -76], scale: 0.8 }),
    actor('rabbit', 'gameassets/tasknpcspine-4/NPC1', { plays: 'NormalIdle1', at: [-190, -118], scale: 0.84 }),
    actor('frog', 'remote/tasknpcspine-j/NPC10', { plays: 'NormalIdle1', at: [190, -118], scale: [-0.84, 0.84] }),
  ],
  words: '花掉体力，攒出爆竹。\n点响一串，生肖就带礼物来！',
  go: '去合成',
});
