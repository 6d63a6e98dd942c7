// The first scene of the opening story: the heroine arrives at the house.

import { part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { bubble } from '../../../kit/marks';
import { actor, cue, fitted, scene } from '../../../kit/stage';
import { text, type } from '../../../kit/text';

const dialog = bubble('dialog', { width: 410, height: 92, tail: -90, at: [-20, 110] }, [
  text('words', '谁在外婆的小屋里？', { ...type.heading, size: 34, color: color.ink9, at: [0, 3], width: 370 }, [
    part(i18nLabel, { i18nKey: 'novice_story_1' }),
  ]),
]);

export default scene(fitted('stage', [actor('animation', 'remote/-story/scene1/spine/heroine'), dialog]), [
  cue('break_into_btn', '进去看看'),
]);
