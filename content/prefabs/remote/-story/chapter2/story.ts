// The opening scene of the second chapter.
import { actor, fitted, scene } from '../../../kit/stage';

export default scene(fitted('stage', [actor('spine', 'remote/-story/chapter2/spine/story')]));
