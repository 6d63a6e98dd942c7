// The third scene of the opening story.
import { actor, cue, fitted, scene } from '../../../kit/stage';

export default scene(fitted('stage', [actor('role', 'remote/-story/scene3/spine/heroine', { plays: 'StartIdle' })]), [
  cue('start_new_life_btn', '进屋看看'),
]);
