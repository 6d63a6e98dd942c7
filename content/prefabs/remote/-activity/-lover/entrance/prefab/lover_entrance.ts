import { passEntrance } from '../../../../../kit/passEntrance';

export default passEntrance('lover_entrance', {
  spine: 'remote/-activity/entrybuttons-j/spine/LoverPassportIcon',
  plays: 'idle',
  figure: 'mainSpine',
});
