import { passEntrance } from '../../../../kit/passEntrance';

export default passEntrance('butterfly_entrance', {
  spine: 'remote/-activity/entrybuttons-j/spine/ButterFlyPass',
  plays: 'an',
  figure: 'butterfly',
});
