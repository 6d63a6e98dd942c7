import { cupPointPictures } from '../../../../kit/cups';
import { passEntrance } from '../../../../kit/passEntrance';

export default passEntrance('summer_pass_entrance', {
  spine: 'remote/-activity/entrybuttons-j/spine/CupPassIcon',
  plays: 'idle',
  figure: 'juicer',
  counts: false,
  points: cupPointPictures,
});
