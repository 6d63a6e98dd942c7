import { eventWindow } from '../../../../../kit/event';
import { picture } from '../../../../../kit/picture';
import { actor } from '../../../../../kit/stage';
import { signs, whip } from '../../../../../kit/zodiac';

/** Invites to the prayer, once in each run. */
export default eventWindow('years_eve_enter_view', {
  title: '生肖祈愿',
  stage: [
    picture('shine', 'glow', { size: [520, 300] }),
    whip.picture('lantern1', 'lantern', { at: [-100, 70], scale: 0.6 }),
    whip.picture('lantern2', 'lantern', { at: [100, 70], scale: 0.6 }),
    signs.picture('sign1', 'z2110005', { at: [0, 34] }),
    signs.picture('sign2', 'z2110003', { at: [-78, -62], scale: 0.7 }),
    signs.picture('sign3', 'z2110004', { at: [78, -62], scale: 0.7 }),
    whip.picture('banger', 'banger', { at: [0, -76], scale: 0.8 }),
    actor('rabbit', 'gameassets/tasknpcspine-4/NPC1', { plays: 'NormalIdle1', at: [-190, -118], scale: 0.84 }),
    actor('frog', 'remote/tasknpcspine-j/NPC10', { plays: 'NormalIdle1', at: [190, -118], scale: [-0.84, 0.84] }),
  ],
  words: '花掉体力，攒出爆竹。\n点响一串，生肖就带礼物来！',
  go: '去合成',
});
