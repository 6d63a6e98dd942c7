import { passEntrance } from '../../../../../kit/passEntrance';

export default passEntrance('main_entrance', {
  spine: 'remote/-passCard/-mainPassCard/entrance/spine/flower',
  plays: 'idle',
  figure: 'mainSpine',
});
