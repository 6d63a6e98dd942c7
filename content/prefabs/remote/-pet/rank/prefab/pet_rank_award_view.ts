import { cat } from '../../../../kit/hungryCat';
import { rankAward } from '../../../../kit/rankWindows';

export default rankAward('pet_rank_award_view', [cat('cat', 'RightIconIdle', { at: [-230, -90], scale: 0.8 })]);
