// The third scene: the evening, when the player learns what all the flour was for.
import { actor, cue, fitted, scene } from '../../../kit/stage';

export default scene(fitted('stage', [actor('role', 'remote/-story/scene3/spine/heroine', { plays: 'StartIdle' })]), [
  cue('start_new_life_btn', '进屋看看'),
]);
